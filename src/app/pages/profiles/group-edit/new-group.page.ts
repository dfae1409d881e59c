import { Directive, inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { Pair } from '@core/server/types';
import type { GenericGroupCreateForm, GenericGroupCreateReply } from '@data/directory/directory.provider';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { linkedIds } from '@data/erp/relation-commands';
import { countryFields, PRESET } from '@ui/forms/form/country-fields';
import { specializationsField } from '@ui/forms/form/specializations-field';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';

/** In what the form for one kind of group differs from the others. Texts are translation keys. */
export interface GroupKind {
  addTitle: TextKey;
  editTitle: TextKey;
  heading: TextKey;
  create: (form: GenericGroupCreateForm) => Promise<GenericGroupCreateReply>;
  /** Where back leads from the new group. */
  list: string;
}

type NewGroup = Omit<GenericGroupCreateForm, 'entity_country' | 'entity_state'> & {
  entity_country: Pair;
  entity_state: Pair;
};

/** The form that founds a business, an organization or a group. It changes none: with an id it stays empty. */
@Directive()
export abstract class NewGroupPage extends RecordEditPage<NewGroup> {
  private readonly groups = inject(GenericGroupDataService);

  protected abstract readonly kind: GroupKind;

  protected override readonly table: EditTable<NewGroup> = {
    model: 'generic.group',
    form: {
      entity_name: { kind: 'text', label: 'SOCIAL_COMUN_NAME', required: true },
      entity_description: { kind: 'area', rows: 3, label: 'SOCIAL_COMUN_DESCRIPTION', required: true },
      entity_specializations: specializationsField(this.odoo, { silent: true }),
      entity_street: { kind: 'text', label: 'PROFILE_VIEW_LABEL_ADDRESS_PH1', autocomplete: 'address-line1' },
      entity_street2: { kind: 'text', label: 'PROFILE_VIEW_LABEL_ADDRESS_PH2', autocomplete: 'address-line2' },
      ...countryFields<NewGroup>(this.odoo, 'entity_country', 'entity_state', { country: { silent: true } }),
      entity_city: { kind: 'text', label: 'PROFILE_VIEW_LABEL_ADDRESS_PH4', autocomplete: 'address-level2' },
      entity_zip: { kind: 'text', label: 'PROFILE_VIEW_LABEL_ADDRESS_PH3', autocomplete: 'postal-code' },
    },
    read: () => undefined,
    defaults: () => ({}),
    save: async (values) => {
      // The countries didn't come. Without one, no filter would ever find the group.
      const place = values['entity_country'] ? {} : { entity_country: PRESET.country, entity_state: PRESET.state };
      const form = { ...values, ...place, entity_specializations: linkedIds(values['entity_specializations']) };
      const { status, generic_group_id } = await this.kind.create(form as GenericGroupCreateForm);
      return !!status && (Number.parseInt(String(generic_group_id), 10) || true);
    },
    // A group that the server doesn't name can't be opened: the form stays then.
    leave: (id) => id && this.groups.onSelectedGenericGroup(id, this.kind.list, { replaceUrl: true }),
  };
}
