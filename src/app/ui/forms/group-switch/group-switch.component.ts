import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { Newest } from '@core/tools/newest';
import { CurrentGroupService, type Membership } from '@data/directory/current-group.service';
import { FieldButtonComponent } from '../field/field-button.component';
import { SelectSheet } from '../select/select-sheet';

/**
 * Shows in whose name the user acts, and switches it; the newest choice counts, and what follows is the screen's matter.
 * It shows the current group, once `CurrentGroupService` has read one, and a refused choice until the next read.
 * As a `step` of a form it shows the form's `chosen` among the form's `memberships`, also after a refusal, and takes
 * one switch at a time.
 */
@Component({
  selector: 'app-group-switch',
  imports: [FieldButtonComponent, TranslatePipe],
  template: `
    @if (step() || shown()) {
      <app-field-button
        icon="chevron-down"
        [label]="label() | translate"
        [text]="shown()?.[1] ?? ''"
        [disabled]="step() && !!switching()"
        [loading]="!offered()"
        (open)="choose()"
      />
    }
  `,
  styles: ':host { display: block; } :host(:empty) { display: none; }',
})
export class GroupSwitchComponent {
  private readonly groups = inject(CurrentGroupService);
  private readonly select = inject(SelectSheet);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);

  /** A translation key. */
  readonly label = input<TextKey>('GENERIC_GROUP_CURRENT');
  readonly step = input(false, { transform: booleanAttribute });
  /** What a step offers; undefined while on its way. */
  readonly memberships = input<readonly Membership[]>();
  readonly chosen = input<Membership>();
  /** The server has accepted the switch. */
  readonly switched = output<Membership>();

  private readonly choices = new Newest();
  private readonly current = linkedSignal(this.groups.current_generic_group);
  protected readonly switching = signal<Membership | undefined>(undefined);
  protected readonly shown = computed(() => this.switching() ?? (this.step() ? this.chosen() : this.current()));
  protected readonly offered = computed(() => (this.step() ? this.memberships() : this.groups.allowed_generic_group()));

  protected async choose(): Promise<void> {
    const title = this.translate.instant('GENERIC_GROUP_CURRENT');
    const membership = await this.select.open<Membership>({
      title,
      items: this.offered,
      chosen: this.shown(),
      searchPlaceholder: title,
      nothingText: this.translate.instant('GENERIC_GROUP_NORESULTSFOUND'),
      searchDelay: 1000,
    });
    if (membership) await this.selectGroup(membership);
  }

  private async selectGroup(membership: Membership): Promise<void> {
    const isNewest = this.choices.start();
    this.switching.set(membership);
    try {
      const holds = await this.loading.during(this.groups.switchTo(membership));
      if (holds && !this.life.destroyed) this.switched.emit(membership);
    } catch (refusal) {
      this.current.set(membership);
      this.loading.showError(refusal);
    } finally {
      if (isNewest()) this.switching.set(undefined);
    }
  }
}
