/*
 * Lets the user write a message on one record and posts it through a `MessageWizard`. The form
 * comes from `Drafts` under a name made of model and record id, so what was typed outlives the
 * dialog. Opening prepares that form and asks the server for proposals; sending waits for the same
 * defaults, checks the form, asks for confirmation, posts, renews the draft and closes the sheet.
 * Both paths share one promise of the defaults.
 */
import { Component, computed, DestroyRef, ElementRef, inject, input, type OnInit, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import { Drafts } from '@data/drafts';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import type { FormFields } from '@ui/forms/form/form-fields';
import { FormState, injectFormServices } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';
import { type MessageDefaults, MessageWizard, type NewMessage, type ThreadRecord } from './message-wizard';

const FIELDS: FormFields<NewMessage> = {
  partnerids: {
    kind: 'several',
    label: 'MAIL_MESSAGE_RECIPIENTS',
    model: 'res.partner',
    search: () => ({ args: [], name: '', context: { force_email: true, show_email: true } }),
    silent: true,
  },
  subject: { kind: 'text', label: 'MAIL_MESSAGE_SUBJECT', required: true },
  body: { kind: 'area', label: 'MAIL_MESSAGE_BODY', rows: 5 },
};

/** The dialog in which a new message on a record is written. */
@Component({
  selector: 'app-mail-message-add-page',
  imports: [FormComponent, IconComponent, IonContent, IonHeader, IonToolbar, TranslatePipe],
  templateUrl: './mail-message-add-page.page.html',
  host: { class: 'ion-page' },
})
export class MailMessageAddPagePage implements OnInit {
  private readonly odoo = inject(OdooProvider);
  private readonly changes = inject(Changes);
  private readonly loading = inject(LoadingService);
  private readonly confirm = inject(ConfirmService);
  private readonly drafts = inject(Drafts);
  private readonly services = injectFormServices();
  private readonly life = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly data = input<ThreadRecord>();
  readonly main_model = input<string>();

  /**
   * Record 2 of `crm.lead` gives `message on crm.lead 2`, so records of different models with the
   * same id keep separate drafts.
   */
  private readonly draftName = computed(() => `message on ${this.main_model()} ${this.data()?.id}`);
  protected readonly form = computed(() =>
    this.drafts.of(this.draftName(), () => new FormState<NewMessage>(FIELDS, this.services)),
  );
  private readonly isBusy = signal(false);
  /** Also where it was another composer, left since, that has sent the draft. */
  protected readonly sending = computed(() => this.isBusy() || this.form().isSaving());

  private wizard?: MessageWizard;
  private defaultmsg?: Promise<MessageDefaults>;

  ngOnInit(): void {
    const [record, model] = [this.data(), this.main_model()];
    // Without a model and an id there is nothing to post on, so no wizard is made and no proposals
    // are asked for.
    if (!record?.id || !model) return this.onClick_Dismiss();
    this.wizard = new MessageWizard(this.odoo, model, record);
    // The form may have been used by an earlier composer: its choices and its error mark are
    // dropped before it is shown again.
    this.form().choices.forget();
    this.form().frm_error.set(false);
    this.form().fill({});
    this.propose(this.wizard).catch((failure) => this.showError(failure));
  }

  protected onClick_Dismiss(): void {
    closeSheet(this.element);
  }

  /** Waits for the server's proposals, and asks for them again where they failed. */
  protected async onClick_Save(): Promise<void> {
    const { wizard } = this;
    // No second send starts while one is running, be it from here or from another composer on the
    // same draft.
    if (!wizard || this.sending()) return;
    this.isBusy.set(true);
    try {
      // Comes before the check, because the defaults may still bring a subject, and the subject is
      // required.
      const defaults = await this.readDefaults(wizard);
      if (!(await this.form().check())) return;
      // Held for the rest of the method, so that posting and clearing concern the same form
      // whatever the inputs do meanwhile.
      const form = this.form();
      if (!(await this.confirm.maySend(form.delivery))) return;
      await this.loading.during(form.delivery.of(wizard.send(form.values() as NewMessage, defaults), form.sent()));
      // Begins anew with what was proposed, for a composer that shows it by now, too.
      const partnerids = form.readValue('partnerids');
      // The recipients had to be read before this, or they would be gone with the rest of the
      // draft.
      form.clear();
      form.show({ subject: defaults.subject, partnerids });
      this.changes.tell(this.main_model()!, this.data()!.id);
      this.onClick_Dismiss();
    } catch (failure) {
      this.loading.showError(failure);
    } finally {
      // The early returns pass here too, so after a failed check or a declined confirmation the
      // user can send again.
      this.isBusy.set(false);
    }
  }

  private async propose(wizard: MessageWizard): Promise<void> {
    const defaults = await this.readDefaults(wizard);
    // The recipients need a second request, which takes its `res_id` from the defaults; the
    // subject is already shown by then.
    this.form().show({ subject: defaults.subject, partnerids: await wizard.suggestions(defaults) });
  }

  private readDefaults(wizard: MessageWizard): Promise<MessageDefaults> {
    // A promise that is running or fulfilled is used again, so opening and sending cause one
    // request between them.
    this.defaultmsg ??= wizard.defaults().then(
      (defaults) => {
        this.form().show({ subject: defaults.subject });
        return defaults;
      },
      (failure) => {
        // A kept rejection would answer every later call; without it the next attempt to send asks
        // the server anew.
        this.defaultmsg = undefined;
        throw failure;
      },
    );
    return this.defaultmsg;
  }

  /** A composer that was left asks nobody to mind its failures. */
  private showError(failure: unknown): void {
    if (!this.life.destroyed) this.loading.showError(failure);
  }
}
