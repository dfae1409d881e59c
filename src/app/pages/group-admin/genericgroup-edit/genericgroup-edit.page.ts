/*
 * Describes the form for editing a group, and how its record is read and saved, to the general
 * edit page that it extends. Reading loads the group and reshapes its specializations for the
 * form; saving writes the values in one update, in which removed members travel as commands of the
 * member editor. Members are added by a separate wizard and don't wait for this save.
 */
import { Component, inject } from '@angular/core';
import { isSaved } from '@core/server/results';
import type { Text } from '@core/server/types';
import { GenericGroupDataService } from '@data/directory/generic-group-data.service';
import { type EditedGroup, editedGroupModel, type ShownGroup } from '@data/directory/generic-group.models';
import { readRecord } from '@data/erp/read-records';
import { SocialPictures } from '@data/social-pictures';
import { contactFields, visibilityFields } from '@ui/forms/form/contact-fields';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { FormValues } from '@ui/forms/form/form-fields';
import { specializationsField } from '@ui/forms/form/specializations-field';
import { ImagePikerComponent } from '@ui/forms/image-piker/image-piker.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { MemberCardsComponent } from './member-cards.component';
import { MemberEditor } from './member-editor';

/** Changes a group's texts, pictures and members, and what others see of it. It founds none. */
@Component({
  selector: 'app-genericgroup-edit',
  imports: [
    EditFieldsComponent,
    ImagePikerComponent,
    MemberCardsComponent,
    RecordEditComponent,
    SectionHeadingComponent,
  ],
  templateUrl: './genericgroup-edit.page.html',
  styleUrl: '../../../../theme/velquin/page-edit.css',
  // Each heading stays in view as long as its own section does.
  styles:
    'section { display: flex; flex-direction: column; gap: var(--vq-space-3); } section + section { margin-top: var(--vq-space-3); }',
})
export class GenericgroupEditPage extends RecordEditPage<EditedGroup> {
  private readonly groups = inject(GenericGroupDataService);
  private readonly pictures = inject(SocialPictures);

  /**
   * Has to stand above the table, because fields are initialized in order and the form takes this
   * very editor for member_ids. The list of members and the save thus share one set of pending
   * removals.
   */
  protected readonly members = new MemberEditor(this.odoo);

  protected override readonly table: EditTable<EditedGroup> = {
    model: 'generic.group',
    form: {
      name: { kind: 'text', label: 'SOCIAL_COMUN_NAME', required: true },
      image: { kind: 'picture' },
      background_image: { kind: 'picture' },
      comment: { kind: 'area', rows: 3, label: 'SOCIAL_COMUN_DESCRIPTION', required: true },
      specialization_ids: specializationsField(this.odoo, { silent: true }),
      ...contactFields,
      open_community: {
        kind: 'switch',
        label: 'GENERIC_GROUP_EDIT_LABEL_OPENCOMMUNITY',
        // Depends on the group's own type: for the type 'group' the switch is left out.
        shown: ({ group_type }) => group_type !== 'group',
      },
      ...visibilityFields,
      member_ids: { kind: 'lines', editor: this.members },
    },
    read: (id) => this.read(id),
    save: (values, id) => this.write(values, id),
    savingText: 'COMUN_LOADING',
  };

  /**
   * Picks the fields that have a label, in the order of the form, and leaves out the name. The two
   * pictures and the members have no label, so they drop out by themselves. It reads the table and
   * must stay below it.
   */
  protected readonly belowPictures = Object.entries(this.table.form)
    .filter(([name, { label }]) => label && name !== 'name')
    .map(([name]) => name);

  protected stored(picture: 'image' | 'background_image'): Text {
    return this.form.readValue(picture) as Text;
  }

  /**
   * The second call returns the group with its specializations as records, while the form gets
   * pairs: { id: 4, display_name: 'Law' } becomes [4, 'Law']. When there is no group, the empty
   * result is passed on instead of being mapped.
   */
  private async read(id: number): Promise<object | null> {
    const read = await readRecord<ShownGroup>(this.odoo, 'generic.group', id, editedGroupModel);
    const group = await this.groups.getGenericGroupIds(read);
    return group && { ...group, specialization_ids: group.specialization_ids.map((one) => [one.id, one.display_name]) };
  }

  private async write(values: FormValues, id: number): Promise<unknown> {
    const answer = await this.odoo.objectupdate('generic.group', id, values);
    // An answer that doesn't count as saved is turned into a failure with a translated text.
    // Without the throw, the caller would take a refused update for a finished one.
    if (!isSaved(answer)) throw this.translate('EVENT_LIST_PERMISION_ERROR');
    // Comes after the check, so the pictures are renewed only once the server has taken the
    // update.
    if (values['image'] || values['background_image']) this.pictures.renew();
    return answer;
  }
}
