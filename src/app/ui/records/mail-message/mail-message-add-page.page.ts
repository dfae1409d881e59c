import { Component, computed, DestroyRef, ElementRef, inject, input, type OnInit, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe } from '@core/i18n/translate';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SelectComponent } from '@ui/forms/select/select.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { MessageDrafts } from './message-draft';
import { type MessageDefaults, MessageWizard, type ThreadRecord } from './message-wizard';

/** The dialog in which a new message on a record is written. */
@Component({
  selector: 'app-mail-message-add-page',
  imports: [
    FormFieldInfoComponent,
    FormsModule,
    IconComponent,
    IonContent,
    IonHeader,
    IonToolbar,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './mail-message-add-page.page.html',
  styleUrl: '../../../../theme/erp/page-edit.css',
  styles: '#body { min-height: 5lh; }',
  host: { class: 'ion-page' },
})
export class MailMessageAddPagePage implements OnInit {
  private readonly odoo = inject(OdooProvider);
  private readonly changes = inject(Changes);
  private readonly loading = inject(LoadingService);
  private readonly drafts = inject(MessageDrafts);
  private readonly life = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly data = input<ThreadRecord>();
  readonly main_model = input<string>();

  protected readonly partnerlist = signal<IdNamePair[] | undefined>(undefined);
  protected readonly frm_error = signal(false);
  protected readonly sending = signal(false);

  protected readonly draft = computed(() => this.drafts.of(this.main_model() ?? '', this.data()?.id ?? 0));
  private readonly proposedPartners = signal<IdNamePair[]>([]);
  private readonly proposedSubject = signal('');
  protected readonly partnerids = computed(() => this.draft().partnerids() ?? this.proposedPartners());
  protected readonly subject = computed(() => this.draft().subject() ?? this.proposedSubject());

  private wizard?: MessageWizard;
  private defaultmsg?: Promise<MessageDefaults>;

  ngOnInit(): void {
    const [record, model] = [this.data(), this.main_model()];
    if (!record?.id || !model) return this.onClick_Dismiss();
    this.wizard = new MessageWizard(this.odoo, model, record);
    this.get_ids(this.wizard);
  }

  protected onClick_Dismiss(): void {
    closeSheet(this.element);
  }

  /** Waits for the server's proposals, and asks for them again where they failed. */
  protected async onClick_Save(): Promise<void> {
    const { wizard } = this;
    if (!wizard || this.sending()) return;
    this.sending.set(true);
    try {
      const defaults = await this.readDefaults(wizard);
      this.frm_error.set(!this.subject());
      if (this.frm_error()) return;
      const message = { partnerids: this.partnerids(), subject: this.subject(), body: this.draft().body() };
      await this.loading.during(wizard.send(message, defaults));
      this.drafts.forget(this.main_model()!, this.data()!.id);
      this.changes.tell(this.main_model()!, this.data()!.id);
      this.onClick_Dismiss();
    } catch (failure) {
      this.loading.showError(failure);
    } finally {
      this.sending.set(false);
    }
  }

  private get_ids(wizard: MessageWizard): void {
    wizard.recipients().then(
      (partners) => this.partnerlist.set(partners),
      (failure) => {
        this.partnerlist.set([]);
        this.showError(failure);
      },
    );
    this.propose(wizard).catch((failure) => this.showError(failure));
  }

  private async propose(wizard: MessageWizard): Promise<void> {
    const defaults = await this.readDefaults(wizard);
    this.proposedPartners.set(await wizard.suggestions(defaults));
  }

  private readDefaults(wizard: MessageWizard): Promise<MessageDefaults> {
    this.defaultmsg ??= wizard.defaults().then(
      (defaults) => {
        this.proposedSubject.set(defaults.subject || '');
        return defaults;
      },
      (failure) => {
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
