import type { TranslateService } from '@core/i18n/translate';

/**
 * The kit names the parts of its calendar in English only, and marks the chosen day in a way that no button has. They
 * are put right whenever it has drawn something. Gives the function that ends this.
 */
export function nameCalendar(calendar: HTMLElement, translator: TranslateService): () => void {
  const language = translator.currentLang();
  const fields = new Intl.DisplayNames(language, { type: 'dateTimeField' });
  const today = new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(0, 'day');
  const names: Record<string, string | undefined> = {
    'Previous month': translator.instant('COMUN_BEFORE'),
    'Next month': translator.instant('COMUN_NEXT'),
    'Select a month': fields.of('month'),
    'Select a year': fields.of('year'),
    'Select an hour': fields.of('hour'),
    'Select a minute': fields.of('minute'),
  };
  const root = calendar.shadowRoot!;
  const name = () => {
    // The kit's own buttons have their names inside.
    const arrows = [...root.querySelectorAll('ion-button')].map((button) =>
      button.shadowRoot!.querySelector('button')!,
    );
    for (const part of [...arrows, ...root.querySelectorAll('[aria-label]')]) {
      const given = part.ariaLabel ?? '';
      const ours = names[given] ?? given.replace(/^Today/, today);
      if (ours !== given) part.ariaLabel = ours;
    }
    // The month and the year that it shows say more.
    root.querySelector('.calendar-month-year-toggle')?.removeAttribute('aria-label');
    for (const day of root.querySelectorAll('.calendar-day'))
      day.ariaPressed = String(day.classList.contains('calendar-day-active'));
  };
  const drawings = new MutationObserver(name);
  drawings.observe(root, { subtree: true, childList: true, attributeFilter: ['aria-label', 'class'] });
  return () => drawings.disconnect();
}
