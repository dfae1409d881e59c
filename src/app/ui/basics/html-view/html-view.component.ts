import {
  booleanAttribute,
  Component,
  effect,
  ElementRef,
  inject,
  input,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ClickToolService } from '@data/links/click-tool.service';

const MISSING_PICTURE = 'assets/imgs/imageerror.svg';

/** Kept for all views, so that a later one shows its text at once. */
const cleaner = signal<typeof import('./clean-html') | undefined>(undefined);

/** A screen that calls this while it waits for its records shows their texts along with them. */
export async function loadCleaner(): Promise<void> {
  if (!cleaner()) cleaner.set(await import('./clean-html'));
}

/**
 * Shows HTML from the server, and is the only place that does. Nothing in it runs, leaves the app or reaches beyond
 * its box. A link to a record of the server opens that record's screen. With `post`, videos play.
 */
@Component({
  selector: 'app-html-view',
  template: '',
  styleUrl: './html-view.component.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'formatted', '(click)': 'onTap($event)', '(keydown.enter)': 'onTap($event)' },
})
export class HtmlViewComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly settings = inject(LocalConfigProvider);
  private readonly links = inject(ClickToolService);
  private readonly translate = injectTranslate();

  readonly html = input.required<string | false | null | undefined>();
  readonly post = input(false, { transform: booleanAttribute });

  constructor() {
    void loadCleaner();
    effect(() => this.show(this.html() || '', this.post()));
    this.element.addEventListener('error', replaceMissingPicture, { capture: true });
  }

  protected onTap(event: Event): void {
    const address = (event.target as HTMLElement).closest<HTMLElement>('[data-link]')?.dataset['link'];
    if (!address) return;
    // The link stands in a card that may have a tap of its own.
    event.stopPropagation();
    this.links.openServerLink(address);
  }

  private show(html: string, post: boolean): void {
    const videoTitle = post ? this.translate('WALL_VIDEO') : undefined;
    const clean = cleaner()?.cleanHtml(html, { server: this.settings.getServer(), videoTitle });
    this.element.replaceChildren(clean ?? '');
  }
}

function replaceMissingPicture({ target }: Event): void {
  if (target instanceof HTMLImageElement && !target.src.endsWith(MISSING_PICTURE)) target.src = MISSING_PICTURE;
}
