import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@core/i18n/translate';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { InfoBoxComponent } from '@ui/basics/info-box/info-box.component';

/** Stands at every address whose screen is still to be built. */
@Component({
  selector: 'app-coming-soon',
  imports: [InfoBoxComponent, IonContent, PageHeaderComponent, TranslatePipe],
  template: `
    <app-page-header start="menu" />
    <ion-content>
      <app-info-box [msgText]="'COMUN_COMING_SOON' | translate" iconName="information-circle-outline" />
    </ion-content>
  `,
})
export class ComingSoonPage {}
