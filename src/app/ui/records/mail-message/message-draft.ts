/*
 * Holds one form for each combination of user, model and record in a map that lives as long as
 * this root service. Asking again for the same combination returns the same form with its content,
 * until `forget` removes the entry; the next request then starts with an empty one.
 */
import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { FormState, injectFormServices } from '@ui/forms/form/form-state';
import type { NewMessage } from './message-wizard';

/** Keeps an unsent message for its record and its writer, wherever the user goes meanwhile. */
@Injectable({ providedIn: 'root' })
export class MessageDrafts {
  private readonly odoo = inject(OdooProvider);
  private readonly services = injectFormServices();
  private readonly drafts = new Map<string, FormState<NewMessage>>();

  of(model: string, id: number): FormState<NewMessage> {
    const key = this.keyOf(model, id);
    // An empty form is made only where none is stored, and it is stored at once, so later callers
    // share it.
    const draft = this.drafts.get(key) ?? this.emptyForm();
    this.drafts.set(key, draft);
    return draft;
  }

  forget(model: string, id: number): void {
    this.drafts.delete(this.keyOf(model, id));
  }

  private emptyForm(): FormState<NewMessage> {
    const withAddress = { args: [], name: '', context: { force_email: true, show_email: true } };
    return new FormState<NewMessage>(
      {
        partnerids: {
          kind: 'several',
          label: 'MAIL_MESSAGE_RECIPIENTS',
          model: 'res.partner',
          search: () => withAddress,
          silent: true,
        },
        subject: { kind: 'text', label: 'MAIL_MESSAGE_SUBJECT', required: true },
        body: { kind: 'area', label: 'MAIL_MESSAGE_BODY', rows: 5 },
      },
      this.services,
    );
  }

  /**
   * User 6 on lead 2 gives `6,crm.lead,2`. The user is read at each call, so after a change of
   * user the former one's form isn't found.
   */
  private keyOf(model: string, id: number): string {
    return [this.odoo.getContext().uid, model, id].join();
  }
}
