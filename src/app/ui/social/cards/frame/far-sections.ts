import { effect, type ElementRef, type Signal, signal } from '@angular/core';

/** A list of so many sections, or fewer, stays whole. */
const SHORT = 10;
/** Sections that keep their cards on either side of what is seen. */
const REACH = 1;

/**
 * The sections of a long list that lie far from the screen, each with the height that it had with its cards. A frame
 * costs by the nodes that the page holds, also by those that the browser doesn't lay out.
 *
 * Keyboard and screen reader scroll to where they stand, so the cards that follow are always there for them. Call
 * it in a constructor.
 */
export function farSections(sections: Signal<readonly ElementRef<Element>[]>) {
  const far = signal<ReadonlyMap<Element, number>>(new Map());
  const onScreen = new Set<Element>();
  const elements = () => sections().map(({ nativeElement }) => nativeElement);

  effect((onCleanup) => {
    if (sections().length <= SHORT) return far.set(new Map());
    const observer = new IntersectionObserver((reports) => {
      for (const { target, isIntersecting } of reports) onScreen[isIntersecting ? 'add' : 'delete'](target);
      // A page that lies under another stays as it was left, and has no heights to measure.
      if (onScreen.size) far.update((known) => farOf(elements(), onScreen, known));
    });
    elements().forEach((section) => observer.observe(section));
    onCleanup(() => {
      observer.disconnect();
      onScreen.clear();
    });
  });
  return far.asReadonly();
}

/** The focus would be lost with its card, so it counts as seen. */
function farOf(sections: Element[], onScreen: ReadonlySet<Element>, known: ReadonlyMap<Element, number>) {
  const isSeen = (section: Element) => onScreen.has(section) || section.contains(document.activeElement);
  const seen = sections.flatMap((section, place) => (isSeen(section) ? [place] : []));
  const far = sections.filter((_, place) => seen.every((other) => Math.abs(other - place) > REACH));
  return new Map(far.map((section) => [section, known.get(section) ?? section.getBoundingClientRect().height]));
}
