import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { PageHeaderComponent } from '@ui/header/page-header.component';
import { IconComponent } from '@ui/icon/icon.component';

/** Stands at every address whose screen is still to be built. */
@Component({
  selector: 'app-coming-soon',
  imports: [IconComponent, IonContent, PageHeaderComponent, TranslatePipe],
  template: `
    <app-page-header start="menu" />
    <ion-content>
      <div class="info-box">
        <app-icon name="information-circle-outline" />
        <p>{{ 'COMUN_COMING_SOON' | translate }}</p>
      </div>
    </ion-content>
  `,
})
export class ComingSoonPage {}
