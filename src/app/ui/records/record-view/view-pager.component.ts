/*
 * Shows the position in a list of ids and asks for a neighbour's id, going round at both ends. It
 * keeps no place of its own: a tap only emits an id, and the position moves once the parent passes
 * that id back in. The buttons stand in the template only for a list of more than one record with
 * a position in it.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { PagsTool } from '@core/tools/pags-tool';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** Steps through the records of the list that opened a view, from the last to the first and back. */
@Component({
  selector: 'app-view-pager',
  imports: [IconComponent, TranslatePipe],
  template: `
    @if (position() && pages()!.length > 1) {
      <div class="view-pager">
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'COMUN_BEFORE' | translate"
          (click)="PagerDataAction(false)"
        >
          <app-icon name="chevron-back-circle-outline" />
        </button>
        <span role="status">{{ position() }}/{{ pages()!.length }}</span>
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'COMUN_NEXT' | translate"
          (click)="PagerDataAction(true)"
        >
          <app-icon name="chevron-forward-circle-outline" />
        </button>
      </div>
    }
  `,
  styles: `
    .view-pager {
      display: flex;
      flex: none;
      align-items: center;
      justify-content: space-between;
      padding: 0 var(--vq-space-2);
      background: var(--vq-fill);
      color: var(--ion-toolbar-color);
      font: var(--vq-detail);
      font-weight: 700;
    }
  `,
})
export class ViewPagerComponent {
  /** The record that is shown or on its way. */
  readonly id = input<number>();
  readonly pages = input<readonly number[]>();
  /** The id of the record to show next. */
  readonly updateFunction = output<number>();

  /**
   * A missing list counts as empty and a missing id as 0. A position of 0 hides the pager, as the
   * template tests it for truth.
   */
  protected readonly position = computed(() => PagsTool.getPositionList(this.pages() ?? [], this.id() ?? 0));

  protected PagerDataAction(forward: boolean): void {
    // Present here, because the buttons exist only where the list has more than one id.
    const pages = this.pages()!;
    // Where there is no neighbour on that side, the other end of the list takes its place: with 4,
    // 7 and 9, forward from 9 gives 4, and back from 4 gives 9. As `id` may be a record still on
    // its way, a quick second tap goes on from that one.
    const next = forward
      ? (PagsTool.getNextId(pages, this.id()!) ?? pages[0])
      : (PagsTool.getBeforeId(pages, this.id()!) ?? pages.at(-1));
    this.updateFunction.emit(next!);
  }
}
