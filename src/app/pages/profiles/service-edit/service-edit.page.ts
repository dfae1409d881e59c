/*
 * Creates a service for a group, or changes an existing one. For a new service the group comes
 * from the opener or from a first step in the page, and choosing there loads the form's defaults
 * for that group. Saving takes one of two ways by the record's id: an update, or a creation that
 * names the group in its context. The chosen group is kept when the page is left and put back
 * before the base page enters again.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { keepAsLeft, type OpeningState } from '@core/navigation/page-life';
import { idOf, type Scoped } from '@core/navigation/scope';
import { isSaved } from '@core/server/results';
import type { Membership } from '@data/directory/current-group.service';
import { type AdminMembership, ServicesDataService } from '@data/directory/services-data.service';
import { productEditModel, type ServiceForm } from '@data/directory/services.models';
import { SocialPictures } from '@data/social-pictures';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import { everyName, type Field, type FormValues } from '@ui/forms/form/form-fields';
import { GroupStepComponent, type GroupStepTexts } from '@ui/forms/group-switch/group-step.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** What is typed travels as the text of a number. */
const price = (label: TextKey): Field<ServiceForm, 'money'> => ({
  kind: 'money',
  label,
  half: true,
  // An empty price goes out as '0', and 12.5 as '12.5'.
  toServer: (held) => String(held || 0),
});

/**
 * Wording for the step in which a group is chosen, handed on to the group step through
 * `stepTexts`.
 */
const STEP_TEXTS: GroupStepTexts = {
  heading: 'SERVICES_ADD_LABEL_LOCATION',
  label: 'SERVICES_ADD_GENERIC_SELECT',
  next: 'SERVICES_ADD_LABEL_SERVICE',
  waiting: 'SERVICES_ADD_LABEL_SERVICE_NEED_LOCATION',
};

/** Offers a service or changes one. A new one belongs to its opener's `generic_id`, or else to a group that is chosen first. */
@Component({
  selector: 'app-service-edit',
  imports: [EditFieldsComponent, GroupStepComponent, RecordEditComponent],
  templateUrl: './service-edit.page.html',
})
export class ServiceEditPage extends RecordEditPage<ServiceForm> implements Scoped<'/app/services/service-add'> {
  /** The group that offers the new service. */
  readonly generic_id = input(undefined, { transform: idOf });

  private readonly directory = inject(ServicesDataService);
  private readonly pictures = inject(SocialPictures);

  /**
   * Most entries only describe fields. `defaults` and `save` are where the table reaches back into
   * the page, for the group in force at the time they are called.
   */
  protected override readonly table: EditTable<ServiceForm> = {
    model: 'product.template',
    fields: productEditModel,
    form: {
      name: { kind: 'text', label: 'CRM_COMUN_NAME', required: true },
      description_sale: { kind: 'area', rows: 3, label: 'SOCIAL_COMUN_DESCRIPTION' },
      image: {
        kind: 'picture',
        label: 'GENERIC_GROUP_EDIT_LABEL_IMAGE',
        round: true,
        stock: 'assets/imgs/placeholder.svg',
      },
      website_published: { kind: 'checkbox', label: 'SERVICES_ADD_LABEL_PUBLIC' },
      list_price: price('CRM_PRODUCT_LABEL_PRICE'),
      standard_price: price('CRM_PRODUCT_LABEL_STANPRICE'),
      sale_ok: { kind: 'checkbox', label: 'CRM_CANBESOLD' },
      purchase_ok: { kind: 'checkbox', label: 'CRM_CANBEPURCHASED' },
      categ_id: {
        kind: 'one',
        model: 'product.category',
        // Offers categories of the type 'normal' and no others.
        search: () => ({ ...everyName([['type', '=', 'normal']]), context: { tz: false } }),
      },
    },
    // Without a group there is nothing to ask defaults for, so it returns undefined. With one, the
    // name is emptied after the spread, so that it overrides the default name and the required
    // field has to be filled in by the user.
    defaults: () => {
      const groupId = this.groupId();
      return groupId
        ? this.directory.getDefaultEditProduct(groupId).then((values) => ({ ...values, name: '' }))
        : undefined;
    },
    save: (values, id) => this.send(values, id),
  };

  /**
   * True if there is neither a record to change nor a group from the opener, which is when one has
   * to be chosen first. A service opened for editing, or one added with `generic_id` 5, skips that
   * step.
   */
  protected readonly directCreateService = computed(() => !this.edit.id() && !this.generic_id());
  protected readonly stepTexts = STEP_TEXTS;
  /**
   * The full entries stay here because the step hands back just a membership, while `groupId` is
   * needed too.
   */
  private genericGroupsAdmin_ids: AdminMembership[] = [];
  /**
   * Empty until a group is picked; `groupId` and the step's current choice both follow it.
   */
  private readonly chosen = signal<AdminMembership | undefined>(undefined);
  private readonly left = keepAsLeft('group', this.chosen);
  protected readonly current_generic_group = computed(() => this.chosen()?.membership);

  /**
   * Fills `genericGroupsAdmin_ids` on the way to its result, so it must have run before
   * `selectGroup` can find anything.
   */
  protected readonly getListofGenericGroupsAdmin = async (): Promise<Membership[]> => {
    this.genericGroupsAdmin_ids = await this.directory.getAdminMemberships(this.uid);
    return this.genericGroupsAdmin_ids.map(({ membership }) => membership);
  };

  /**
   * The group is put back before the base page enters, because the defaults asked for from then on
   * depend on it.
   */
  protected override enter(opened?: OpeningState): void {
    if (opened) this.chosen.set(this.left());
    super.enter(opened);
  }

  /** The defaults are the new group's; what was typed stays. */
  protected selectGroup([id]: Membership): void {
    // Compares ids, the first entry of a membership. If none matches, the choice is cleared, and
    // without a `generic_id` the form has no group again.
    const chosen = this.genericGroupsAdmin_ids.find(({ membership }) => membership[0] === id);
    this.chosen.set(chosen);
    void this.edit.load();
  }

  /**
   * The opener's group goes before the chosen one. The result is undefined while neither is known.
   */
  private groupId(): number | undefined {
    return this.generic_id() ?? this.chosen()?.groupId;
  }

  /**
   * An id of 0 means a new service. Otherwise the record is updated, and pictures are renewed if a
   * new one was sent and the save went through.
   */
  private async send(values: FormValues, id: number): Promise<unknown> {
    if (!id) return this.create(values);
    const answer = await this.odoo.objectupdate(this.table.model, id, values);
    if (values['image'] && isSaved(answer)) this.pictures.renew();
    return answer;
  }

  /** Without its group in the context, the service would go to whichever is the user's current one by now. */
  private async create(values: FormValues): Promise<unknown> {
    // The group travels as a default in the context, not among the values, so it applies although
    // the form has no field for it.
    const context = { default_generic_group_id: this.groupId() };
    const answer = await this.odoo.objectSave(this.table.model, values, { context });
    // The message tells a published service from one that was merely saved. It is shown after a
    // successful save, and the answer is returned without waiting for it.
    const outcome = values['website_published'] ? 'SERVICES_ADD_PUBLISHED' : 'SERVICES_ADD_SAVED';
    if (isSaved(answer)) void this.loading.mention(outcome);
    return answer;
  }
}
