import { Directive, inject, input, type OnInit, signal } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectIsShown, onChange, onOwnAddress, onReturn, type OpeningState } from '@core/navigation/page-life';
import type { RecordRow } from '@core/server/types';
import type { RecordScreen, ShownRecord } from './shown-record';

/** A screen that shows one record. Each opening reads the address' record, wherever the pager has led since. */
@Directive()
export abstract class ShownRecordPage<T extends RecordRow> implements OnInit {
  protected readonly router = inject(Router);
  protected readonly loading = inject(LoadingService);
  protected readonly screen: RecordScreen = { loading: this.loading, isShown: injectIsShown() };

  abstract readonly view: ShownRecord<T>;

  /** From the address. */
  readonly id = input<string>();

  /** What its opener handed over. */
  protected readonly state = signal<OpeningState>(this.router.currentNavigation()?.extras.state ?? {});

  constructor() {
    onReturn((opened) => this.enter(opened));
    // What leads here may lie on this very screen, while the pager has gone on to another record.
    onOwnAddress((navigation) => this.enter(navigation?.extras.state ?? {}));
    onChange(
      (change) => this.view.hears(change),
      () => this.view.reload(),
    );
  }

  /** The first read doesn't wait until the page has been drawn. */
  ngOnInit(): void {
    this.enter(this.state());
  }

  /** Reads what each showing needs; `opened` is missing at a return. */
  protected enter(opened?: OpeningState): void {
    if (!opened) return this.comeBack();
    this.state.set(opened);
    void this.view.open(Number.parseInt(this.id() ?? '0', 10), opened['itemsPages'] as number[] | undefined);
  }

  /** At a return, the record that was shown last is shown again. */
  protected abstract comeBack(): void;
}
