/*
 * Sends a subject and a comment to an addressee that is worked out from the opening state. The
 * inherited edit page drives the form, but the table names no model: its `save` posts the message
 * to the path that `addresseeOf` gives. When the opener brings no owner and the owner's model is
 * `res.users`, `enter` starts a read of the product's creator, which is only for display and
 * doesn't hold up the form.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { PictureService } from '@core/links/picture.service';
import type { OpeningState } from '@core/navigation/page-life';
import type { Pair } from '@core/server/types';
import { readRecord } from '@data/erp/read-records';
import { addresseeOf, type ContactOpening } from '@data/shop/owner-contact';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { FormComponent } from '@ui/forms/form/form.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

interface Message {
  subject: string;
  comment: string;
}

/** A private message to the owner of a group, a service or a product, or to a member. */
@Component({
  selector: 'app-contact-information',
  imports: [FormComponent, IconComponent, InsteadDirective, IonContent, PageHeaderComponent, TranslatePipe],
  templateUrl: './contact-information.page.html',
  styleUrl: './contact-information.page.css',
})
export class ContactInformationPage extends RecordEditPage<Message> {
  private readonly pictures = inject(PictureService);

  private readonly opening = computed(() => this.state() as ContactOpening);
  private readonly addressee = computed(() => addresseeOf(this.opening()));
  /**
   * Can be set by `loadProductCreate`, yet goes back to the opener's value when the opening
   * changes, so an owner that was read for one opening doesn't stay for the next.
   */
  protected readonly owner = linkedSignal<Pair | undefined>(() => this.opening().gravonOwner);

  protected override readonly table: EditTable<Message> = {
    model: '',
    defaults: () => ({}),
    form: {
      subject: { kind: 'text', label: 'CONTACT_INFORMATION_SUBJECT', required: true },
      comment: { kind: 'area', label: 'CONTACT_INFORMATION_COMMENT', rows: 5, required: true },
    },
    savesOnlyComplete: true,
    save: async (message) => {
      const { path, params } = this.addressee();
      // `params` is spread last, so a key that it shares with the form's fields would win over
      // what was typed.
      await this.odoo.sendRequest(path, { ...message, ...params });
      return true;
    },
    savingText: 'COMUN_LOADING',
    done: 'CONTACT_INFORMATION_COMMENT_SENDOK',
  };

  protected pictureOf(ownerId: number): string {
    const model = this.addressee().ownerModel;
    if (model === 'res.users') return `${this.pictures.getImageURL(ownerId, model, 'image_medium')}/`;
    // The size depends on the model: a `res.partner` is asked for at 250 by 250, any other model
    // that gets here at 48 by 48.
    const side = model === 'res.partner' ? 250 : 48;
    return this.pictures.getImageURL(ownerId, model, 'image', side, side);
  }

  protected onClick_Send(event: Event): void {
    // Keeps the browser from its own handling of the event, which for a form's submit would load
    // the page anew.
    event.preventDefault();
    // Without the id of a record the click does nothing: no request goes out and no message
    // appears.
    if (this.opening().data?.id) void this.onClickSave();
  }

  protected override enter(opening?: ContactOpening): void {
    // Has to come first, since `addressee()` in the next line is derived from the base class's
    // `state`.
    super.enter(opening as OpeningState);
    if (!opening || opening.gravonOwner || this.addressee().ownerModel !== 'res.users') return;
    void this.loadProductCreate(opening);
  }

  /** The message doesn't need the owner: after a failure it can still be sent. */
  private async loadProductCreate(opening: ContactOpening): Promise<void> {
    const id = opening.data?.id;
    if (!id) return;
    try {
      const product = await readRecord<{ create_uid: Pair }>(this.odoo, 'product.product', id, ['create_uid'], {
        asAdmin: true,
      });
      // Compares the objects themselves, not their ids: if another opening has come while the read
      // was under way, its owner must not be overwritten by this answer. The failure below is held
      // to the same test.
      if (opening === this.opening()) this.owner.set(product?.create_uid);
    } catch (failure) {
      if (opening === this.opening()) this.loading.showError(failure);
    }
  }
}
