import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { WallItemListComponent } from '@ui/social/wall/wall-item-list.component';

/** The wall as a part of a profile. */
@Component({
  selector: 'app-wall-trial',
  imports: [IonContent, PageHeaderComponent, WallItemListComponent],
  template: `
    <app-page-header title="Wall panel" />
    <ion-content><wall-item-list [superdata]="{ id: 3 }" [accordeon]="true" /></ion-content>
  `,
})
export class WallTrialPage {}
