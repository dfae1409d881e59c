import { Component } from '@angular/core';
import { WallItemListComponent } from '../wall/wall-item-list.component';
import { SectionHeadingComponent } from './section-heading.component';

/** The wall panel of a profile, under its heading. */
@Component({
  selector: 'profile-activity',
  imports: [SectionHeadingComponent, WallItemListComponent],
  template: `
    <section-heading label="SOCIAL_WALL_TITLE" />
    <wall-item-list [accordeon]="true" />
  `,
  // Posts bring their own distance from the screen's edge.
  styles: ':host { display: block; } wall-item-list { margin-inline: calc(-1 * var(--vq-space-4)); }',
})
export class ProfileActivityComponent {}
