/*
 * Declares the helpdesk: teams, tickets and the lists that sort them, such as stages, priorities,
 * types and tags. Helpdesk users work on tickets and read teams, while deleting tickets and
 * keeping the teams and lists is left to managers. A new ticket begins as a draft in the matching
 * stage and receives its number when it is saved; from then on the buttons of the workflow move
 * it. Its supervisor and the types it offers are computed from its team, so they follow the team
 * when that changes.
 */
import type { Area } from '../../area.ts';
import { documents } from '../../base/attachments.ts';
import { now } from '../../orm/dates.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  datetimes,
  emptyLists,
  floats,
  htmls,
  integers,
  many2many,
  many2one,
  one2many,
  ownCompany,
  pictures,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { holders, keptBy, onlyFor } from '../../orm/rights.ts';
import { toIds } from '../../orm/values.ts';
import { nextNumber } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';
import { STAGES, ticketButtons } from './workflow.ts';

/**
 * Opens tickets for all but deletion, and teams for reading.
 */
const helps = holders('helpdesk.group_helpdesk_user');
/**
 * Needed for deleting a ticket and for changing teams, stages, priorities, types and tags.
 */
const leads = holders('helpdesk.group_helpdesk_manager');

/**
 * Membership is stored on the team, so a user's teams are found by going through all of them.
 * These are plain rows of the table and not records, which is why toIds has to read the member
 * list. If team 1 has the members 2 and 5 and team 4 only 5, user 5 gets [1, 4] and user 2 gets
 * [1]; a user in no team gets an empty list.
 */
const teamsOf = (user: Rec): number[] =>
  [...user.env.model('helpdesk.team').table.all()]
    .filter((team) => toIds(team['member_ids']).includes(user.id))
    .map((team) => team.id);

/**
 * Hooked to the saving of tickets, so each new one gets a number however it was created.
 */
function giveNumber(ticket: Rec): void {
  // Later saves end here, so a ticket keeps its first number for good.
  if (ticket.get('number')) return;
  // Changes the row in the table directly instead of setting the field on the record, as the
  // number is declared fixed. The 5 is the count of digits: after 00041 comes 00042.
  ticket.model.table.change(ticket.id, { number: nextNumber(ticket.model, 'number', '', 5) });
}

/** Helpdesk teams and their tickets. */
export const helpdesk: Area = {
  models: {
    'res.users': { fields: { helpdesk_team_ids: computed('many2many', teamsOf, { relation: 'helpdesk.team' }) } },
    'helpdesk.stage': {
      access: keptBy(leads),
      order: 'sequence',
      fields: allOf(chars('name'), booleans('is_close'), integers('sequence')),
    },
    'helpdesk.priority': {
      access: keptBy(leads),
      order: 'sequence',
      fields: allOf(chars('name'), integers('sequence'), pictures('icon')),
    },
    'helpdesk.ticket.type': { access: keptBy(leads), fields: chars('name') },
    'helpdesk.tag': {
      access: keptBy(leads),
      fields: allOf(chars('name'), integers('color'), booleans('active')),
    },
    'helpdesk.team': {
      access: { ...keptBy(leads), read: helps },
      order: 'name',
      fields: allOf(
        chars('name', { required: true }),
        htmls('description'),
        chars('alias_name alias_domain'),
        booleans('use_alias use_sla use_rating active'),
        floats('percentage_satisfaction'),
        {
          supervisor_id: many2one('res.users'),
          member_ids: many2many('res.users'),
          priority_id: many2one('helpdesk.priority'),
          company_id: ownCompany,
          type_ids: many2many('helpdesk.ticket.type'),
        },
        thread,
        {
          ticket_ids: one2many('helpdesk.ticket', 'team_id'),
        },
        chars('uuid template_previewable_comment'),
        booleans('use_api use_website_helpdesk_forum use_website_helpdesk_rating use_website_helpdesk_slides'),
        booleans('use_website_helpdesk_form'),
      ),
      placeholders: { ...untyped('alias_id') },
    },
    'helpdesk.ticket': {
      access: { ...onlyFor(helps), unlink: leads },
      order: 'create_date desc, id desc',
      fields: allOf(
        chars('number', { fixed: true }),
        chars('name', { required: true }),
        htmls('description'),
        chars('state', { initial: 'draft' }),
        chars('priority partner_name partner_email partner_phone kanban_state sla_name'),
        booleans('active send_client_notify sla_active sla_fail'),
        integers('color'),
        datetimes('date', { initial: now }),
        datetimes('date_deadline date_closed'),
        {
          stage_id: many2one('helpdesk.stage', { initial: STAGES.draft }),
          team_id: many2one('helpdesk.team', { required: true }),
          user_id: many2one('res.users'),
          ticket_type_id: many2one('helpdesk.ticket.type'),
          priority_id: many2one('helpdesk.priority'),
          tag_ids: many2many('helpdesk.tag'),
          company_id: ownCompany,
          partner_id: many2one('res.partner'),
          partner_contact_id: many2one('res.partner'),
          project_id: many2one('project.project'),
          product_id: many2one('product.product'),
        },
        thread,
        {
          doc_count: computed('integer', (ticket) => documents(ticket).length),
          supervisor_id: computed('many2one', (ticket) => ticket.one('team_id')?.get('supervisor_id') ?? false, {
            relation: 'res.users',
          }),
          its_assign_user_logged: computed('boolean', (ticket) => ticket.get('user_id') === ticket.env.uid),
          task_id: many2one('project.task'),
          user_task_id: many2one('res.users'),
          project_user_id: many2one('res.users'),
          type_id: many2one('project.task.type2'),
          type_ids: computed('many2many', (ticket) => ticket.one('team_id')?.get('type_ids') ?? [], {
            relation: 'helpdesk.ticket.type',
          }),
        },
        chars('uuid new_project_key new_project_name'),
        booleans('project_create can_project_create'),
        integers('days_stage_close'),
        floats('probability'),
        datetimes('deadline'),
      ),
      placeholders: {
        ...emptyLists('time_lines issues_related solution_ids partner_tickets problem_ids secundary_tickets'),
      },
      saved: giveNumber,
      methods: ticketButtons,
    },
  },
};
