import { Directive, effect, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { keptState, NavigatorService } from '@core/navigation/navigator.service';
import { onChange, onShowing, type OpeningState } from '@core/navigation/page-life';
import type { RecordRow } from '@core/server/types';
import type { ShownRecord } from './shown-record';

/**
 * A screen that shows one record. Each opening reads the address' record, wherever the pager has led since; a return
 * shows the one that was left.
 */
@Directive()
export abstract class ShownRecordPage<T extends RecordRow> {
  protected readonly router = inject(Router);
  protected readonly navigator = inject(NavigatorService);
  protected readonly loading = inject(LoadingService);

  abstract readonly view: ShownRecord<T>;

  /** From the address. */
  readonly id = input<string>();

  /** What its opener handed over. */
  protected readonly state = signal<OpeningState>({});

  /** The record to which the pager had led, where the page is made anew. */
  private left = keptState()?.['shown'] as number | undefined;

  constructor() {
    effect(() => this.noteStep(this.view.shownId()));
    onShowing((opened) => this.enter(opened));
    onChange(
      (change) => this.view.hears(change),
      // A change has put an end to what was being read: nothing waits for that.
      async () => void this.view.load(),
    );
  }

  /** Reads what each showing needs; `opened` is missing at a return. */
  protected enter(opened?: OpeningState): void {
    if (!opened) return this.comeBack();
    this.state.set(opened);
    void this.view.open(
      this.left ?? Number.parseInt(this.id() ?? '0', 10),
      opened['itemsPages'] as number[] | undefined,
    );
    this.left = undefined;
  }

  /** At a return, the record that was shown last is read again. One that has changed doesn't pass for the present one. */
  protected comeBack(): void {
    const hasChanged = this.view.isDue();
    const reading = this.view.load();
    if (hasChanged) void this.loading.during(reading);
  }

  /** At once: on an iPhone, the leaving comes too late for a reload. */
  private noteStep(shown?: number): void {
    if (shown && this.view.isShown()) this.navigator.keep('shown', shown);
  }
}
