import { Directive, ElementRef, inject, input } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { injectIsShown } from '@core/navigation/page-life';
import { pause } from '@core/tools/pause';

const LIMIT_MS = 2000;

/** What a pull reads anew. Its sign goes with that load, and doesn't outstay a slow one; a failure is told. */
@Directive({ selector: 'ion-refresher[pulled]', host: { '(ionRefresh)': 'refresh()' } })
export class PulledDirective {
  private readonly sign = inject<ElementRef<HTMLIonRefresherElement>>(ElementRef).nativeElement;
  private readonly loading = inject(LoadingService);
  private readonly isShown = injectIsShown();

  readonly pulled = input.required<{ refresh(): Promise<unknown> }>();

  protected async refresh(): Promise<void> {
    const reading = this.pulled()
      .refresh()
      .catch((failure) => this.isShown() && this.loading.showError(failure));
    await Promise.race([reading, pause(LIMIT_MS)]);
    await this.sign.complete();
  }
}
