/*
 * Lets the signed-in user change their own partner record. Before anything is read, `enter`
 * compares the address with the user's partner id, and the base page goes on only if they match.
 * The table then steers the rest: how the record is read, which fields the form has, what a save
 * sets off elsewhere in the app and where the page leads afterwards. The same field groups feed
 * both the form and the two lists of names that place fields above and below the pictures.
 */
import { Component, inject } from '@angular/core';
import { asBack } from '@core/navigation/directions';
import type { OpeningState } from '@core/navigation/page-life';
import { isSaved } from '@core/server/results';
import type { Text } from '@core/server/types';
import { UsersService } from '@core/session/users.service';
import { PARTNER_READ } from '@data/directory/community.models';
import { OWN_PROFILE } from '@data/directory/profile-addresses';
import { myProfileEDITModel, type OwnProfile } from '@data/directory/profile.models';
import { readRecord } from '@data/erp/read-records';
import { SocialPictures } from '@data/social-pictures';
import { contactFields, visibilityFields } from '@ui/forms/form/contact-fields';
import { EditFieldsComponent } from '@ui/forms/form/edit-fields.component';
import type { FormFields } from '@ui/forms/form/form-fields';
import { specializationsField } from '@ui/forms/form/specializations-field';
import { ImagePikerComponent } from '@ui/forms/image-piker/image-piker.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';

/**
 * The order of the keys counts: `abovePictures` is made from them, so a field added here joins
 * that list at the same place.
 */
const ABOUT: FormFields<OwnProfile> = {
  name: { kind: 'text', label: 'SOCIAL_COMUN_NAME', required: true, autocomplete: 'given-name' },
  surname: { kind: 'text', label: 'MYPROFILE_EDIT_LABEL_SURNAME', autocomplete: 'family-name' },
  slogan: { kind: 'area', rows: 3, label: 'MYPROFILE_EDIT_LABEL_SLOGAN' },
  comment: { kind: 'area', rows: 3, label: 'SOCIAL_COMUN_DESCRIPTION' },
};

/**
 * Where both groups had a field of the same name, the visibility one would win, as it is spread
 * last.
 */
const CONTACT: FormFields<OwnProfile> = { ...contactFields, ...visibilityFields };

/** The signed-in user's own texts, pictures and contact details, and which of these the others see. */
@Component({
  selector: 'app-profile-edit',
  imports: [EditFieldsComponent, ImagePikerComponent, RecordEditComponent, SectionHeadingComponent],
  templateUrl: './profile-edit.page.html',
  styleUrl: '../../../../theme/velquin/page-edit.css',
})
export class ProfileEditPage extends RecordEditPage<OwnProfile> {
  private readonly users = inject(UsersService);
  private readonly pictures = inject(SocialPictures);

  /**
   * The initializer already uses `this.odoo`, which works because the fields of a base class are
   * set before those of the class that extends it.
   */
  protected override readonly table: EditTable<OwnProfile> = {
    model: 'res.partner',
    form: {
      ...ABOUT,
      image: { kind: 'picture' },
      background_image: { kind: 'picture' },
      specialization_ids: specializationsField(this.odoo, { silent: true, clearable: true }),
      ...CONTACT,
    },
    // Reading and looking again share the model and `PARTNER_READ`, and differ in the fields: here
    // the fixed list of the own profile, in `look` whichever fields the caller names.
    read: (id) => readRecord<OwnProfile>(this.odoo, 'res.partner', id, myProfileEDITModel, PARTNER_READ),
    look: (id, fields) => readRecord<object>(this.odoo, 'res.partner', id, fields, PARTNER_READ),
    savingText: 'COMUN_LOADING',
    // A refused save returns its answer at once, so neither pictures nor user are refreshed for a
    // change that did not happen. After a good one, the refresh of the user isn't awaited, and its
    // failure is logged without turning the save into a failed one.
    save: async (values, id) => {
      const answer = await this.odoo.objectupdate('res.partner', id, values);
      if (!isSaved(answer)) return answer;
      // A save that carries texts alone leaves the pictures as they are.
      if (values['image'] || values['background_image']) this.pictures.renew();
      // The side menu shows the name and the picture too.
      this.users.getUser(true).catch((error) => console.error(error));
      return answer;
    },
    // The form's entry in the history is replaced, so going back later does not open the finished
    // form again.
    leave: () => void this.router.navigateByUrl(OWN_PROFILE, { ...asBack, replaceUrl: true }),
  };

  protected readonly abovePictures = Object.keys(ABOUT);
  /**
   * The specializations are named by hand because they belong to neither group. Like the others,
   * this name must match a key of the form.
   */
  protected readonly belowPictures = ['specialization_ids', ...Object.keys(CONTACT)];

  /** Another partner's id leads to the own profile. */
  protected override enter(opened?: OpeningState): void {
    // The user may have left while their data was loading, so nothing is opened or redirected
    // unless the page is still shown. With partner 7, the address id '7' goes on to the form and
    // '9' leads away. A missing id becomes '', which parses to NaN; that equals no number, so it
    // leads away too.
    void this.users.loadLocalUserInfo().then((user) => {
      if (!this.isShown()) return;
      if (user?.partner_id === Number.parseInt(this.id() ?? '', 10)) super.enter(opened);
      else void this.router.navigateByUrl(OWN_PROFILE, { replaceUrl: true });
    });
  }

  /**
   * Reads what the form holds for the picture. The cast is a promise to the compiler and checks
   * nothing at run time.
   */
  protected stored(picture: 'image' | 'background_image'): Text {
    return this.form.readValue(picture) as Text;
  }
}
