import { Component, computed, inject, input, signal } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { firstIcons } from './first-icons';
import type { IconName } from './icons';

/** The drawings that have arrived; one for all icons. */
const drawings = signal<Partial<Record<IconName, string>>>(firstIcons);
const marked = new Map<string, SafeHtml>();
let fetching: Promise<void> | undefined;

/** One of the app's icons, drawn in the text's colour; its size is the element's. */
@Component({
  selector: 'app-icon',
  template: '',
  host: { 'aria-hidden': 'true', '[innerHTML]': 'drawing()' },
})
export class IconComponent {
  private readonly sanitizer = inject(DomSanitizer);

  readonly name = input.required<IconName>();

  protected readonly drawing = computed(() => {
    const icon = drawings()[this.name()];
    if (icon === undefined) fetchIcons();
    return icon === undefined ? '' : this.trusted(icon);
  });

  /** The drawings are the build's own. */
  private trusted(icon: string): SafeHtml {
    let html = marked.get(icon);
    if (!html) marked.set(icon, (html = this.sanitizer.bypassSecurityTrustHtml(icon.slice(icon.indexOf('<svg')))));
    return html;
  }
}

function fetchIcons(): void {
  fetching ??= import('./icons').then(({ icons }) => drawings.set(icons));
}
