import { computed, effect, linkedSignal, type Signal } from '@angular/core';

/**
 * The part of a list that is drawn by now. What a list gains comes `step` rows a frame, so that the first ones don't
 * wait for a page of them, nor a finger that scrolls. Call it in a constructor.
 */
export function inSteps<T>(all: Signal<readonly T[]>, step: number) {
  const reach = linkedSignal<number, number>({
    source: () => all().length,
    computation: (_, before) => (before ? Math.min(before.source, before.value) : 0) + step,
  });
  const rows = computed(() => all().slice(0, reach()));
  const isWhole = computed(() => reach() >= all().length);

  effect((onCleanup) => {
    // Not `isWhole`: that stays false from step to step, and the effect wouldn't run again.
    if (reach() >= all().length) return;
    const frame = requestAnimationFrame(() => reach.update((count) => count + step));
    onCleanup(() => cancelAnimationFrame(frame));
  });
  return { rows, isWhole };
}
