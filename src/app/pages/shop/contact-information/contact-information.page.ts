import { Component, computed, inject, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import { onShowing } from '@core/navigation/page-life';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { readRecord } from '@data/erp/read-records';
import { addresseeOf, type ContactOpening } from '@data/shop/owner-contact';
import { IonContent } from '@ionic/angular/ion-content';
import { injectPostOnce } from '@ui/basics/actions/post-once';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';

/** A private message to the owner of a group, a service or a product, or to a member. */
@Component({
  selector: 'app-contact-information',
  imports: [FormComponent, IconComponent, InsteadDirective, IonContent, PageHeaderComponent, TranslatePipe],
  templateUrl: './contact-information.page.html',
  styleUrl: './contact-information.page.css',
})
export class ContactInformationPage {
  private readonly odoo = inject(OdooProvider);
  private readonly loading = inject(LoadingService);
  private readonly pictures = inject(PictureService);
  private readonly postOnce = injectPostOnce();

  private readonly opening = signal<ContactOpening>({});
  private readonly addressee = computed(() => addresseeOf(this.opening()));
  protected readonly owner = signal<Pair | undefined>(undefined);
  protected readonly form = injectForm<{ subject: string; comment: string }>({
    subject: { kind: 'text', label: 'CONTACT_INFORMATION_SUBJECT', required: true },
    comment: { kind: 'area', label: 'CONTACT_INFORMATION_COMMENT', rows: 5, required: true },
  });

  constructor() {
    onShowing((opened) => opened && this.enter(opened));
  }

  protected pictureOf(ownerId: number): string {
    const model = this.addressee().ownerModel;
    if (model === 'res.users') return `${this.pictures.getImageURL(ownerId, model, 'image_medium')}/`;
    const side = model === 'res.partner' ? 250 : 48;
    return this.pictures.getImageURL(ownerId, model, 'image', side, side);
  }

  protected async onClick_Send(event: Event): Promise<void> {
    event.preventDefault();
    const opening = this.opening();
    if (!opening.data?.id || !this.form.isComplete()) return;
    const { path, params } = this.addressee();
    const post = () => this.odoo.sendRequest(path, { ...this.form.values(), ...params });
    const isSent = await this.postOnce(post, 'CONTACT_INFORMATION_COMMENT_SENDOK');
    if (isSent && opening === this.opening()) this.empty();
  }

  private enter(opening: ContactOpening): void {
    this.opening.set(opening);
    this.owner.set(opening.gravonOwner);
    this.empty();
    if (!opening.gravonOwner && this.addressee().ownerModel === 'res.users') void this.loadProductCreate(opening);
  }

  /** The message doesn't need the owner: after a failure it can still be sent. */
  private async loadProductCreate(opening: ContactOpening): Promise<void> {
    const id = opening.data?.id;
    if (!id) return;
    try {
      const product = await readRecord<{ create_uid: Pair }>(this.odoo, 'product.product', id, ['create_uid'], {
        asAdmin: true,
      });
      if (opening === this.opening()) this.owner.set(product?.create_uid);
    } catch (failure) {
      if (opening === this.opening()) this.loading.showError(failure);
    }
  }

  private empty(): void {
    this.form.clear();
    this.form.fill({});
  }
}
