/*
 * Chooses what to show from the state of the Loadable it is given: "loading" and "failed" are
 * asked first, and only in another state does emptiness count. With `inline`, small texts take the
 * place of the boxes. Either retry calls `renew` on the same source, which holds the state.
 * Angular creates projected content even while it is not shown, so what stands inside must bear a
 * value that is not there yet.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { failureText } from '@core/server/failure-words';
import type { Loadable } from '@core/tools/loadable';
import { InfoBoxComponent } from '../info-box/info-box.component';
import { ReadFailureComponent } from '../info-box/read-failure.component';

/** Shows what stands inside it once a read has brought it; else that it loads, that it failed, or that it is empty. */
@Component({
  selector: 'app-loaded',
  imports: [InfoBoxComponent, ReadFailureComponent, TranslatePipe],
  template: `
    @let source = of();
    @if (source.state() === 'loading') {
      <div role="status" [class.next-page]="!inline()" [class.inline]="inline()">
        <span class="spinner"></span>
        {{ 'COMUN_LOADING_DATA' | translate }}
      </div>
    } @else if (source.state() === 'failed') {
      @if (inline()) {
        <div class="inline" role="status">
          {{ reason() }}
          <button type="button" class="button outline small" (click)="source.renew()">
            {{ 'COMUN_RETRY' | translate }}
          </button>
        </div>
      } @else {
        <app-read-failure [failure]="source.failure()" (retry)="source.renew()" />
      }
    } @else if (!isEmpty()) {
      <ng-content />
    } @else if (inline()) {
      --
    } @else {
      <app-info-box iconName="information-circle-outline" [msgText]="'COMUN_LABEL_NODATALIST' | translate" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .inline {
      display: flex;
      align-items: center;
      gap: var(--vq-space-3);
      color: var(--vq-ink-soft);
      font: var(--vq-detail);
    }
    .button {
      flex: none;
    }
  `,
})
export class LoadedComponent<V> {
  private readonly translate = injectTranslate();

  readonly of = input.required<Loadable<V>>();
  /** As small as the value of a field's row. */
  readonly inline = input(false, { transform: booleanAttribute });

  /**
   * Read by the inline row alone, since the larger box gets the failure itself and words it there.
   */
  protected readonly reason = computed(() => failureText(this.of().failure(), this.translate));
  /**
   * Only an array without items is empty: [] gives true, while [0], undefined or a single record
   * gives false and shows the content.
   */
  protected readonly isEmpty = computed(() => {
    const value = this.of().value();
    return Array.isArray(value) && !value.length;
  });
}
