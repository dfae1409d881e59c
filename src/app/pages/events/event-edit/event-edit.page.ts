/*
 * Serves one form for changing an event and for creating one, on top of RecordEditPage; whether
 * the editor has an id decides which. For a new event the user first picks one of the groups that
 * memberships() offers, and selectGroup() then loads the form with the server's defaults. Saving
 * writes an existing event directly, while a new one passes through create(), which first makes
 * the chosen group the current one.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { keepAsLeft, type OpeningState } from '@core/navigation/page-life';
import { GroupsService } from '@core/session/groups.service';
import { CurrentGroupService, type Membership } from '@data/directory/current-group.service';
import { firstOf } from '@data/directory/records';
import { EventsDataService } from '@data/events/events-data.service';
import { eventERPViewModel, eventGetDefaults, type ManagedEvent } from '@data/events/events.models';
import { everyName, type FormValues } from '@ui/forms/form/form-fields';
import { GroupStepComponent, type GroupStepTexts } from '@ui/forms/group-switch/group-step.component';
import { LineEditorComponent } from '@ui/records/lines/line-editor.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { injectTicketEditor } from '../event-tickets';

const MODEL = 'event.event';
const DAY_FORMAT = 'DD-MM-YYYY';

/** Changes an event, or creates one in a group in which the user manages events. */
@Component({
  selector: 'app-event-edit',
  imports: [GroupStepComponent, LineEditorComponent, RecordEditComponent],
  template: `
    <record-edit editTitle="EVENT_EDIT_TITLE" addTitle="EVENT_ADD_TITLE" [page]="this">
      @if (isNew()) {
        <group-step
          before
          [texts]="stepTexts"
          [offer]="memberships"
          [chosen]="group()"
          (switched)="selectGroup($event)"
        />
      }
      <line-editor after [editor]="tickets" />
    </record-edit>
  `,
})
export class EventEditPage extends RecordEditPage<ManagedEvent> {
  private readonly events = inject(EventsDataService);
  private readonly rights = inject(GroupsService);
  private readonly currentGroup = inject(CurrentGroupService);

  protected readonly isNew = computed(() => !this.edit.id());
  protected readonly group = signal<Membership | undefined>(undefined);
  /**
   * Gives back the group that was chosen when the page was left; enter() reads it.
   */
  private readonly left = keepAsLeft('group', this.group);

  protected readonly stepTexts: GroupStepTexts = {
    heading: 'EVENT_ADD_LABEL_LOCATION',
    label: 'EVENT_ADD_GENERIC_SELECT',
    next: 'EVENT_TITLE',
    waiting: 'EVENT_ADD_LABEL_EVENT_NEED_LOCATION',
  };
  /**
   * Must stand above `table`, which takes `this.tickets` as it is built: class fields are set in
   * the order in which they are written.
   */
  protected readonly tickets = injectTicketEditor();

  protected override readonly table: EditTable<ManagedEvent> = {
    model: MODEL,
    fields: eventERPViewModel,
    // Without a group this gives undefined and asks the server nothing.
    defaults: () => this.group() && this.odoo.call<object>(MODEL, 'default_get', [eventGetDefaults], {}),
    // An event that has an id is updated where it is, without switching the group.
    save: (values, id) => (id ? this.odoo.objectupdate(MODEL, id, values) : this.create(values)),
    form: {
      name: { kind: 'text', label: 'EVENT_NAME', required: true },
      website_short_description: { kind: 'area', label: 'EVENT_SHORT_DESCRIPTION' },
      image_banner: { kind: 'picture', label: 'EVENT_SHORT_BANNER' },
      address_id: {
        kind: 'one',
        label: 'EVENT_LOCATION',
        model: 'res.partner',
        // In Odoo, show_address adds the address to a partner's name, which tells places of the
        // same name apart. As `context` follows the spread, it would replace one from everyName().
        search: () => ({ ...everyName(), context: { show_address: 1 } }),
      },
      organizer_id: { kind: 'one', label: 'EVENT_ORGANIZER', model: 'res.partner', silent: true },
      twitter_hashtag: { kind: 'text', label: 'EVENT_TWITTER_HASHTAG' },
      user_id: { kind: 'one', label: 'EVENT_RESPONSIBLE', model: 'res.users', search: () => ({ limit: 0 }) },
      event_type_id: { kind: 'one', label: 'EVENT_CATEGORY', model: 'event.type', search: () => ({ limit: 0 }) },
      date_begin: { kind: 'time', label: 'EVENT_DATE_START', format: DAY_FORMAT, required: true },
      date_end: { kind: 'time', label: 'EVENT_DATE_END', format: DAY_FORMAT, start: 'date_begin', required: true },
      seats_min: { kind: 'number', label: 'EVENT_MINIMUM_ATTENDEES' },
      seats_availability: {
        kind: 'radio',
        label: 'EVENT_MAXIMUM_ATTENDEES',
        options: [
          ['limited', 'EVENT_LIMITED'],
          ['unlimited', 'EVENT_UNLIMITED'],
        ],
        // Who limits the seats means the number that stands below.
        changed: ({ seats_max }) => ({ seats_max }),
      },
      seats_max: {
        kind: 'number',
        label: 'EVENT_MAXIMUM_ATTENDEES_NUMBER',
        // This only hides the number; it doesn't clear it.
        shown: ({ seats_availability }) => seats_availability === 'limited',
      },
      event_ticket_ids: { kind: 'lines', editor: this.tickets },
    },
  };

  /** Those whose role grants the management of events. */
  protected readonly memberships = async (): Promise<Membership[]> => {
    // The rights must be known before getUserGroup() is asked below, as its answer is used without
    // waiting. The two requests don't depend on each other, so they run together. The pattern
    // takes the first record of the first answer.
    const [[user]] = await Promise.all([this.events.getListGenericGroupsAdmin(), this.rights.whenKnown()]);
    // Without this, a failed read would look like a user who belongs to no group.
    if (!user) throw new Error('The user was not read.');
    // flatMap filters and maps in one go: an empty array drops a membership, a nested pair keeps
    // it. Membership 7 in group [3, 'North'], with a role that grants the right, becomes [7,
    // 'North']: the id is the membership's, the name is the group's.
    return (user.member_of_ids || []).flatMap(({ id, generic_group_id: group, role_id }): Membership[] =>
      group && this.rights.getUserGroup(firstOf(role_id)?.group_ids ?? []) ? [[id, group[1]]] : [],
    );
  };

  protected override enter(opened?: OpeningState): void {
    // Done before the base class enters, so that a load started there finds the group. On a
    // return, `opened` is missing and the group stays as it is.
    if (opened) this.group.set(this.left());
    super.enter(opened);
  }

  protected selectGroup(membership: Membership): void {
    // The group has to be set before load(), because the defaults depend on it. Another pick loads
    // them anew.
    this.group.set(membership);
    void this.edit.load();
  }

  /** The server creates in its current group, which the side menu may have switched behind this form. */
  private async create(values: FormValues): Promise<unknown> {
    // If the switch fails, nothing is created, as the event would otherwise land in the wrong
    // group. The `!` relies on a group having been chosen before saving.
    if (!(await this.currentGroup.switchTo(this.group()!))) return false;
    const answer = await this.odoo.objectSave(MODEL, values);
    // Only a numeric answer is announced as saved; whatever came is returned to the caller. The
    // notice isn't awaited, so it doesn't hold up the save.
    if (typeof answer === 'number') void this.loading.mention('EVENT_ADD_SAVED');
    return answer;
  }
}
