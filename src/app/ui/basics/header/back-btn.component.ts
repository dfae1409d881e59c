import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@core/i18n/translate';
import { asBack } from '@core/navigation/directions';
import { NavigatorService } from '@core/navigation/navigator.service';
import { IconComponent } from '../icon/icon.component';

/** Leads back to the screen before this one, or to the start page. */
@Component({
  selector: 'app-back-btn',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [style.color]="color() && 'var(--ion-color-' + color() + ')'"
      [attr.aria-label]="'COMUN_BACK' | translate"
      (click)="onClick_BackButton()"
    >
      <app-icon name="arrow-back-outline" />
    </button>
  `,
})
export class BackBtnComponent {
  private readonly navigator = inject(NavigatorService);
  private readonly router = inject(Router);

  /** A colour of the theme; the header's own when missing. */
  readonly color = input('');
  /** Leads there instead; the screen leaves the history. */
  readonly backURL = input<string>();

  protected onClick_BackButton(): void {
    const address = this.backURL();
    if (address) void this.router.navigateByUrl(address, { ...asBack, replaceUrl: true });
    else this.navigator.onClick_BeforePage();
  }
}
