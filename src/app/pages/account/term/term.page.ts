import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';

/** The terms of use, in Spanish, and in English for everyone else. */
@Component({
  selector: 'app-term',
  imports: [IonContent, PageHeaderComponent, TranslatePipe],
  templateUrl: './term.page.html',
  styleUrl: './term.page.css',
})
export class TermPage {
  protected readonly lang = inject(LocalConfigProvider).getLang();
}
