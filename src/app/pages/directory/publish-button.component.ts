import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { TileLink } from '@ui/basics/tile-menu/tile';

/** Leads from a list or a carousel to the form that publishes one more of its kind. */
@Component({
  selector: 'publish-button',
  imports: [IconComponent, RouterLink, TranslatePipe],
  template: `
    <a class="button small" [routerLink]="link().address">
      <app-icon [name]="link().icon" />
      {{ link().label | translate }}
    </a>
  `,
  styles: ':host { display: flex; justify-content: flex-end; padding-inline: var(--vq-space-4); }',
})
export class PublishButtonComponent {
  readonly link = input.required<TileLink>();
}
