import { Component, inject, input, type OnInit, output } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { Loadable } from '@core/tools/loadable';
import type { Membership } from '@data/directory/current-group.service';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { FormFieldInfoComponent } from '../form-field-info/form-field-info.component';
import { GroupSwitchComponent } from './group-switch.component';

/** Translation keys: over the choice, in it, over the form that follows, and in that form's place while it waits. */
export type GroupStepTexts = Record<'heading' | 'label' | 'next' | 'waiting', TextKey>;

/** What comes before the form of something that a group offers: the choice of that group, which becomes the current one. */
@Component({
  selector: 'group-step',
  imports: [FormFieldInfoComponent, GroupSwitchComponent, InfoBoxComponent, ReadFailureComponent, TranslatePipe],
  template: `
    <h2 class="caps">{{ texts().heading | translate }}</h2>
    @if (memberships.state() === 'failed') {
      <app-read-failure [failure]="memberships.failure()" (retry)="load()" />
    } @else {
      <app-group-switch
        step
        [label]="texts().label"
        [memberships]="memberships.value()"
        [chosen]="chosen()"
        (switched)="switched.emit($event)"
      />
      <app-form-field-info msgIcon="information-circle" [showWhen]="!chosen()" />
      <h2 class="caps next">{{ texts().next | translate }}</h2>
      @if (!chosen()) {
        <app-info-box iconName="bulb-outline" [msgText]="texts().waiting | translate" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--vq-space-3);
    }
    h2 {
      padding-bottom: var(--vq-space-1);
      border-bottom: var(--vq-line);
      color: var(--vq-ink-soft);
      font: var(--vq-label);
      font-weight: 700;
    }
    .next {
      margin-top: var(--vq-space-3);
    }
  `,
})
export class GroupStepComponent implements OnInit {
  private readonly loading = inject(LoadingService);

  readonly texts = input.required<GroupStepTexts>();
  /** Reads the memberships to choose from. */
  readonly offer = input.required<() => Promise<Membership[]>>();
  readonly chosen = input<Membership>();
  /** The server has accepted the switch. */
  readonly switched = output<Membership>();

  protected readonly memberships = new Loadable<Membership[]>();

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    await this.memberships.load(this.offer());
    if (this.memberships.state() === 'failed') this.loading.showError(this.memberships.failure());
  }
}
