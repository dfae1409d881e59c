/*
 * Shows one service with its provider, picture and price, and decides whether to offer editing.
 * The base page reads the record through the table; the provider and the picture are computed from
 * it and stay empty until it is there. Whether the edit button appears is tested separately, by
 * trying to read the fields of the form. The edit button then leads to the form under the id of
 * the same record.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { OdooProvider } from '@core/server/odoo.provider';
import { oneRecord } from '@data/directory/directory.provider';
import { firstOf } from '@data/directory/records';
import { ServicesDataService } from '@data/directory/services-data.service';
import { productEditModel, type ServiceProfile, servicesModel } from '@data/directory/services.models';
import { readRecord } from '@data/erp/read-records';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { OfficeItemListComponent } from '@ui/social/cards/office-item-list.component';
import { ServicesItemListComponent } from '@ui/social/cards/services-item-list.component';
import { ProfileFrameComponent } from '@ui/social/profile/profile-frame.component';
import type { ProfileHead } from '@ui/social/profile/profile-head';
import type { ProfileTable } from '@ui/social/profile/profile-table';
import { ProfilePage } from '@ui/social/profile/profile.page';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { ServiceProviderComponent } from './service-provider.component';

/** A service with its price, its provider and the services related to it. */
@Component({
  selector: 'app-service-view',
  imports: [
    AmountPipe,
    IconComponent,
    InfoBoxComponent,
    OfficeItemListComponent,
    ProfileFrameComponent,
    SectionHeadingComponent,
    ServiceProviderComponent,
    ServicesItemListComponent,
    TranslatePipe,
  ],
  templateUrl: './service-view.page.html',
  styleUrls: ['../../../../theme/velquin/page-view.css', './service-view.page.css'],
})
export class ServiceViewPage extends ProfilePage<ServiceProfile> {
  private readonly odoo = inject(OdooProvider);
  private readonly services = inject(ServicesDataService);

  protected override readonly table: ProfileTable<ServiceProfile> = {
    model: 'product.template',
    // The search is for one id, so the first item is the service. If the list is empty, the result
    // is undefined.
    read: async (id) => (await this.services.getServices<ServiceProfile>(oneRecord(id, servicesModel))).items[0],
    // A function rather than plain text, as the table expects; it gives the list of services as
    // the place to turn to.
    failsTo: () => '/app/services',
  };
  /** Whoever may read the form's fields gets the button; the server judges the write. */
  protected readonly canEdit = this.view.check(({ id }) =>
    readRecord(this.odoo, 'product.template', id, productEditModel).then(
      () => true,
      () => false,
    ),
  );

  /**
   * The owning group comes as a list, of which the first entry is the provider. While nothing has
   * been read, `?.` keeps this from failing.
   */
  protected readonly provider = computed(() => firstOf(this.view.data()?.generic_group_id));
  /**
   * Turns the stored image into an address the browser can show directly. The head takes its
   * picture from here and not from the record passed to it, so both rest on the same loaded data.
   */
  protected readonly picture = computed(() => {
    const image = this.view.data()?.image;
    // An image of 'iVBO' becomes 'data:image/png;base64,iVBO'. An empty one is returned as it is,
    // which lets the head fall back to the placeholder instead of showing a broken address.
    return image && `data:image/png;base64,${image}`;
  });

  /** Only partners can be followed: a service's id would name a stranger. */
  protected readonly head = (service: ServiceProfile): ProfileHead => ({
    title: service.name,
    picture: this.picture() || 'assets/imgs/placeholder.svg',
    qr: ['product.template', service.id],
    share: ['product.template', service],
    actions: { kind: 'service', record: service, follow: false },
  });

  protected onClickEdit(): void {
    // The `!` requires a record that has been read already. Called before that, this line would
    // throw.
    void this.router.navigateByUrl(`/app/services/service-edit/${this.view.data()!.id}`);
  }
}
