import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { ClientRow } from '@data/erp/clients.models';
import { CrmDataService } from '@data/erp/crm-data.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CARD_COUNTERS, countersOf, GROUP_CARD_COUNTERS } from '../partner-counters';

/** A customer or a vendor in a list, with the counters that aren't 0. */
@Component({
  selector: 'client-card',
  imports: [IconComponent, InsteadDirective, TranslatePipe],
  templateUrl: './client-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class ClientCardComponent {
  private readonly crm = inject(CrmDataService);

  readonly client = input.required<ClientRow>();
  readonly grouped = input(false);
  readonly view = output();

  protected readonly picture = computed(() => this.crm.getClientImg(this.client().id));
  protected readonly counters = computed(() =>
    countersOf(this.client(), this.grouped() ? GROUP_CARD_COUNTERS : CARD_COUNTERS).filter(({ count }) => count),
  );
}
