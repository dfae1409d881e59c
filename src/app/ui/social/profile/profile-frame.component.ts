import { Component, computed, effect, inject, input, viewChild } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { BackBtnComponent } from '@ui/basics/header/back-btn.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { ViewPagerComponent } from '@ui/records/record-view/view-pager.component';
import { SocialActionsComponent } from '../actions/social-actions.component';
import { QrDialog } from '../qr/qr-dialog';
import { ShareMenu } from '../share/share-menu';
import type { ProfileHead } from './profile-head';
import type { ProfileView } from './profile-view';

/**
 * The frame of a profile: the head over its cover, the white sheet with what stands inside the tag, and the pager.
 * What carries the attribute `start` takes the back button's place, `button` joins the bar, and `head` stands under
 * the name.
 */
@Component({
  selector: 'profile-frame',
  imports: [
    BackBtnComponent,
    IconComponent,
    InsteadDirective,
    IonContent,
    IonFooter,
    ReadFailureComponent,
    SocialActionsComponent,
    TranslatePipe,
    ViewPagerComponent,
  ],
  templateUrl: './profile-frame.component.html',
  styleUrl: './profile-frame.component.css',
})
export class ProfileFrameComponent<T extends { id: number }> {
  protected readonly qrDialog = inject(QrDialog);
  protected readonly shareMenu = inject(ShareMenu);

  readonly view = input.required<ProfileView<T>>();
  readonly head = input.required<(record: T) => ProfileHead>();

  private readonly content = viewChild.required(IonContent);

  protected readonly defaultCover = 'assets/imgs/placeholder.svg';
  protected readonly shownHead = computed(() => {
    const record = this.view().data();
    return record && this.head()(record);
  });

  constructor() {
    let formerId: number | undefined;
    // Another record is read from its top.
    effect(() => {
      if (formerId) void this.content().scrollToTop();
      formerId = this.view().shownId();
    });
  }
}
