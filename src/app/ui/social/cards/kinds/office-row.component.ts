/*
 * Shows one office with its picture, its name and up to two address lines. The picture is found by
 * the office's id, and the row has no output, so a host learns of no click.
 */
import { Component, computed, inject, input } from '@angular/core';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import type { Office } from '@data/directory/office.models';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { officeLines } from '../pieces/card-lines';

/** An office and where it is. */
@Component({
  selector: 'office-row',
  imports: [InsteadDirective],
  template: `
    <img loading="lazy" alt="" instead="assets/imgs/placeholder.svg" [src]="groups.getOfficesImg(office().id)" />
    <div>
      <h3 class="caps">{{ office().name }}</h3>
      @for (line of lines(); track $index) {
        <p>{{ line }}</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--vq-space-3);
      font: var(--vq-detail);
      overflow-wrap: anywhere;
    }
    img {
      flex: none;
      width: 48px;
      height: 48px;
      border-radius: var(--vq-radius-s);
      background: var(--vq-fill);
    }
    h3 {
      font: inherit;
      font-weight: 700;
    }
  `,
})
export class OfficeRowComponent {
  protected readonly groups = inject(GenericGroupDataService);

  readonly office = input.required<Office>();

  /**
   * Street "Sucre 4" in "Quito", with state Loja and country Ecuador, gives "Sucre 4 - Quito" and
   * "Loja - Ecuador"; an office without any of them gives no paragraph. The lines are plain text
   * and can be equal, hence the tracking by index.
   */
  protected readonly lines = computed(() => officeLines(this.office()));
}
