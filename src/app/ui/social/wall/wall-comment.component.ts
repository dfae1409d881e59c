/*
 * Lays out one comment from its input and changes nothing itself. The author's id becomes the
 * picture's address through `WallDataService`, the date is shown relative to now, and the body
 * goes through `app-html-view` because it is HTML, not plain text.
 */
import { Component, inject, input } from '@angular/core';
import { WallDataService } from '@data/wall/wall-data.service';
import type { WallComment } from '@data/wall/wall.models';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { HtmlViewComponent } from '@ui/basics/html-view/html-view.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';

/** A comment on a post: who wrote it, when and what. Buttons in it stand under the text. */
@Component({
  selector: 'wall-comment',
  imports: [DateMultiFormatPipe, HtmlViewComponent, InsteadDirective],
  template: `
    @let author = comment().author;
    <img
      class="avatar"
      loading="lazy"
      alt=""
      instead="assets/imgs/user-avatar.svg"
      [src]="wall.getAutorUrl48x48(author.id)"
    />
    <div>
      <b>{{ author.name }}</b>
      <time>{{ comment().date | dateMultiFormat: 'fromNow' }}</time>
      <app-html-view post [html]="comment().body" />
      <ng-content />
    </div>
  `,
  styleUrl: './wall-comment.component.css',
})
export class WallCommentComponent {
  /**
   * Protected, not private, because the template calls `getAutorUrl48x48` on it.
   */
  protected readonly wall = inject(WallDataService);

  readonly comment = input.required<WallComment>();
}
