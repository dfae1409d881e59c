const STEPS: Record<string, number | undefined> = { ArrowLeft: -1, ArrowRight: 1 };

/** The arrow keys lead from tab to tab, as the role promises. */
export function turnTabsByArrows(): void {
  document.addEventListener('keydown', ({ key, target }) => {
    const step = STEPS[key];
    const list = (target as Element).closest('[role=tab]') && (target as Element).closest('[role=tablist]');
    if (!step || !list) return;
    const tabs = [...list.querySelectorAll<HTMLElement>('[role=tab]')];
    const next = tabs.at((tabs.indexOf(target as HTMLElement) + step) % tabs.length)!;
    next.focus();
    next.click();
  });
}
