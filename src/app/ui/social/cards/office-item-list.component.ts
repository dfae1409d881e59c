import { Component } from '@angular/core';
import type { Office } from '@data/directory/office.models';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { OfficeRowComponent } from './kinds/office-row.component';

/** A group's offices, which lead nowhere. */
@Component({
  selector: 'office-item-list',
  imports: [CardDirective, CardFrameComponent, OfficeRowComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-office [cardOf]="items()">
        <office-row [office]="office" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class OfficeItemListComponent extends CardList<Office> {}
