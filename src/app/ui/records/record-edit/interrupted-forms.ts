import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';

/**
 * Changed forms that were left for another screen, and not closed. A link or a tapped notice that leads to a page which
 * still lives ends every page above that one, such a form too: the next form for the same thing takes over from it.
 */
@Injectable({ providedIn: 'root' })
export class InterruptedForms {
  private readonly odoo = inject(OdooProvider);

  private readonly forms = new Map<string, object>();

  keep(purpose: string, form: object): void {
    this.forms.set(this.keyOf(purpose), form);
  }

  /** The form has lived on, and is shown again. */
  forget(form: object): void {
    for (const [key, kept] of this.forms) if (kept === form) this.forms.delete(key);
  }

  /** Hands a form over once, and never to itself. */
  takeFor<Form extends object>(purpose: string, successor: Form): Form | undefined {
    const form = this.forms.get(this.keyOf(purpose));
    if (!form || form === successor) return undefined;
    this.forget(form);
    return form as Form;
  }

  private keyOf(purpose: string): string {
    return `${this.odoo.getContext().uid} ${purpose}`;
  }
}
