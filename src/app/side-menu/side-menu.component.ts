import { Component, effect, inject, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { SideMenuControl } from '@core/navigation/side-menu-control';
import { SignOutService } from '@core/session/sign-out.service';
import { IonMenu } from '@ionic/angular/ion-menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '@ui/icon/icon.component';

/** The app's main menu, which slides over the screen. */
@Component({
  selector: 'app-side-menu',
  imports: [IconComponent, IonMenu, TranslatePipe],
  templateUrl: './side-menu.component.html',
  styleUrl: '../../theme/side-menu.css',
})
export class SideMenuComponent {
  private readonly router = inject(Router);
  private readonly signOut = inject(SignOutService);
  protected readonly control = inject(SideMenuControl);

  private readonly menu = viewChild.required(IonMenu);

  constructor() {
    effect(() => void (this.control.isOpen() ? this.menu().open() : this.menu().close()));
  }

  protected onClick_Config(): void {
    this.control.close();
    void this.router.navigateByUrl('/app/config');
  }

  protected onClick_Exit(): void {
    void this.signOut.signOut();
  }
}
