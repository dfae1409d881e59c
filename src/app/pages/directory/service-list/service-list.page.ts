/*
 * Lists services, narrowed to one group when the page is opened with its id. The id reaches the
 * query as the list's scope, and the conditions, orders and price range work on top of it.
 * DirectoryListPage does the opening and renewing, and DirectoryListComponent the drawing.
 */
import { Component, inject, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import { DirectoryList } from '@data/directory/directory-list';
import { serviceOrders } from '@data/directory/directory-orders';
import { ServicesDataService } from '@data/directory/services-data.service';
import { type Service, servicesListModel } from '@data/directory/services.models';
import { ServicesItemListComponent } from '@ui/social/cards/services-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';
import { PUBLISH } from '../publish-links';

/** The services that groups offer; opened with `filter_id`, those of that group. */
@Component({
  selector: 'app-service-list',
  imports: [DirectoryListComponent],
  template: '<directory-list [page]="this" />',
})
export class ServiceListPage extends DirectoryListPage<Service> implements Scoped<'/app/services/services'> {
  /**
   * Undefined until the page is given an id, and then the result of idOf.
   */
  readonly filter_id = input(undefined, { transform: idOf });

  private readonly services = inject(ServicesDataService);

  readonly list = new DirectoryList<Service>({
    model: 'product.template',
    read: (request) => this.services.getServices(request),
    fields: servicesListModel,
    step: 10,
    orders: serviceOrders,
    prefix: 'generic_group_id',
    // Group 12 gives ['generic_group_id.id', '=', 12]. A missing id, or 0, gives no condition at
    // all.
    scope: () => (this.filter_id() ? ['generic_group_id.id', '=', this.filter_id()] : undefined),
  });
  readonly cards = ServicesItemListComponent;
  /**
   * `price` belongs with the 'price_Generic' section: the range chosen there bounds list_price. A
   * change to one needs a look at the other.
   */
  readonly screen: DirectoryScreen = {
    title: 'SERVICES_TITLE',
    add: PUBLISH.service,
    filters: ['country_Generic', 'price_Generic'],
    price: 'list_price',
  };
}
