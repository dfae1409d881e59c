import type { TranslateService } from '@core/i18n/translate';
import { localeOf } from '@core/tools/dates';

/**
 * The kit names the parts of its calendar in English only, and marks the chosen day in a way that no button has. They
 * are put right whenever it has drawn something. Gives the function that ends this.
 */
export function nameCalendar(calendar: HTMLElement, translator: TranslateService): () => void {
  const language = localeOf(translator.currentLang());
  const fields = new Intl.DisplayNames(language, { type: 'dateTimeField' });
  const today = new Intl.RelativeTimeFormat(language, { numeric: 'auto' }).format(0, 'day');
  const arrows = [translator.instant('COMUN_BEFORE'), translator.instant('COMUN_NEXT')];
  const names: Record<string, string | undefined> = {
    'Select a month': fields.of('month'),
    'Select a year': fields.of('year'),
    'Select an hour': fields.of('hour'),
    'Select a minute': fields.of('minute'),
  };
  const root = calendar.shadowRoot!;
  const label = (part: Element, text: string) => {
    // The kit's wheels have a property of their own in place of the element's, and take their name from the attribute.
    if (part.getAttribute('aria-label') !== text) part.setAttribute('aria-label', text);
  };
  const name = () => {
    // The kit takes each name inside the arrow, and so the next one too.
    root.querySelectorAll('.calendar-next-prev ion-button').forEach((arrow, side) => label(arrow, arrows[side]!));
    for (const part of root.querySelectorAll(':not(ion-button)[aria-label]')) {
      const given = part.getAttribute('aria-label')!;
      label(part, names[given] ?? given.replace(/^Today/, today));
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
