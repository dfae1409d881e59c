import { Component, computed, inject, input, resource } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { IconName } from './icons';

/** One of the app's icons, drawn in the text's colour; its size is the element's. */
@Component({
  selector: 'app-icon',
  template: '',
  host: { 'aria-hidden': 'true', '[innerHTML]': 'drawing()' },
})
export class IconComponent {
  private readonly sanitizer = inject(DomSanitizer);

  readonly name = input.required<IconName>();

  // The drawings are fetched beside the first screen, not before it.
  private readonly icons = resource({ loader: () => import('./icons').then(({ icons }) => icons) });

  protected readonly drawing = computed(() => {
    const icon = this.icons.value()?.[this.name()] ?? '';
    return this.sanitizer.bypassSecurityTrustHtml(icon.slice(icon.indexOf('<svg')));
  });
}
