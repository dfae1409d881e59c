import { Component, effect, ElementRef, inject, input, signal } from '@angular/core';
import { firstIcons } from './first-icons';
import type { IconName } from './icons';

/** The drawings that have arrived; one for all icons. */
const drawings = signal<Partial<Record<IconName, string>>>(firstIcons);
/** Each is read once, since a list shows a hundred of the same. */
const models = new Map<string, Node>();
let fetching: Promise<void> | undefined;

/** One of the app's icons, drawn in the text's colour; its size is the element's. */
@Component({
  selector: 'app-icon',
  template: '',
  host: { 'aria-hidden': 'true' },
})
export class IconComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly name = input.required<IconName>();

  constructor() {
    effect(() => {
      const drawing = drawings()[this.name()];
      if (drawing === undefined) fetchIcons();
      this.host.replaceChildren(...(drawing ? [modelOf(drawing).cloneNode(true)] : []));
    });
  }
}

function modelOf(drawing: string): Node {
  let model = models.get(drawing);
  if (!model) {
    const template = document.createElement('template');
    template.innerHTML = drawing.slice(drawing.indexOf('<svg'));
    models.set(drawing, (model = template.content));
  }
  return model;
}

function fetchIcons(): void {
  fetching ??= import('./icons').then(({ icons }) => drawings.set(icons));
}
