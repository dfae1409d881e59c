/*
 * Shows one service together with the group that offers it, which it takes from the service's own
 * generic_group_id instead of asking a data service for it. The host binds the service and hears
 * of a click through opened.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { BusinessDataService } from '@data/directory/business-data.service';
import { firstOf } from '@data/directory/records';
import { ServicesDataService } from '@data/directory/services-data.service';
import type { Service } from '@data/directory/services.models';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { SocialActionsComponent } from '../../actions/social-actions.component';
import { CardBodyDirective } from '../frame/card-body.directive';
import { regionLine } from '../pieces/card-lines';

/** A service in a list, with the group that offers it. */
@Component({
  selector: 'service-card',
  imports: [AmountPipe, CardBodyDirective, InsteadDirective, SocialActionsComponent, TranslatePipe],
  templateUrl: './service-card.component.html',
  styleUrls: ['../frame/card.css', './service-card.component.css'],
  host: { role: 'article' },
})
export class ServiceCardComponent {
  protected readonly services = inject(ServicesDataService);
  protected readonly businesses = inject(BusinessDataService);

  readonly service = input.required<Service>();
  readonly opened = output();

  /**
   * Passed on as a function, not as a finished line, so the template chooses the record whose
   * region it shows, and the separator if ", " doesn't suit.
   */
  protected readonly regionLine = regionLine;
  /**
   * Has no value where generic_group_id holds no record, so the template can't count on an owner.
   */
  protected readonly owner = computed(() => firstOf(this.service().generic_group_id));
}
