/*
 * Maps the addresses below `helpdesks` to the pages for teams and tickets, each loaded when its
 * route is first opened. The section starts at the list of teams, whose path repeats the section's
 * own name.
 */
import type { Routes } from '@angular/router';
import { startsAt } from '@core/navigation/routes';

/** Helpdesk teams and their tickets. */
export const helpdeskRoutes: Routes = [
  {
    path: 'helpdesks',
    children: [
      startsAt('helpdesks'),
      {
        path: 'helpdesks',
        loadComponent: () => import('./helpdesk-list/helpdesk-list.page').then((m) => m.HelpdeskListPage),
      },
      {
        path: 'helpdesk-view/:id',
        loadComponent: () => import('./helpdesk-view/helpdesk-view.page').then((m) => m.HelpdeskViewPage),
      },
      {
        path: 'helpdesk-add',
        // Adding and editing share one page; the route for a new team differs in having no `:id`.
        loadComponent: () => import('./helpdesk-edit/helpdesk-edit.page').then((m) => m.HelpdeskEditPage),
      },
      {
        path: 'helpdesk-edit/:id',
        loadComponent: () => import('./helpdesk-edit/helpdesk-edit.page').then((m) => m.HelpdeskEditPage),
      },
      {
        path: 'tickets/:pid',
        // `:pid` is the id of a team, not of a ticket, and 0 asks for the tickets of all teams.
        loadComponent: () => import('./ticket-list/ticket-list.page').then((m) => m.TicketListPage),
      },
      {
        path: 'ticket-view/:id',
        loadComponent: () => import('./ticket-view/ticket-view.page').then((m) => m.TicketViewPage),
      },
      {
        path: 'ticket-add',
        // The path names no team; one that is known comes separately as `helpdesk_id`.
        loadComponent: () => import('./ticket-edit/ticket-edit.page').then((m) => m.TicketEditPage),
      },
      {
        path: 'ticket-edit/:id',
        loadComponent: () => import('./ticket-edit/ticket-edit.page').then((m) => m.TicketEditPage),
      },
    ],
  },
];
