/*
 * Puts the header buttons, a typed server link, the QR dialog and the sheet for adding an account
 * on one page. The link and the QR code go straight from the template to their services. Adding an
 * account runs through `addInstance`, which afterwards fills the list from `MultiInstances`.
 */
import { Component, inject, signal } from '@angular/core';
import { MultiInstances } from '@core/database/multi-instances';
import { ClickToolService } from '@data/links/click-tool.service';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { QrDialog } from '@ui/social/qr/qr-dialog';
import { SheetService } from '@ui/basics/sheet/sheet.service';

/** The header's buttons, a server link, the QR dialog and the dialog of saved accounts. */
@Component({
  selector: 'app-header-trial',
  imports: [HeaderButtonsComponent, IonContent, PageHeaderComponent],
  template: `
    <app-page-header title="Header" start="menu" [big]="true">
      <app-header-buttons showWall showNetworkOrder showQRScan showShoppingCart showSearch />
    </app-page-header>
    <ion-content>
      <div class="form">
        <label class="search"><input #link class="link" placeholder="/groups/…" /></label>
        <button type="button" class="button" (click)="links.openServerLink(link.value)">Link</button>
        <button type="button" class="button" (click)="qr.open('/web/image/generic.group/1')">QR</button>
        <button type="button" class="button" (click)="addInstance()">Instance</button>
        <ul class="saved">
          @for (instance of saved(); track instance.id) {
            <li>{{ instance.title }} {{ instance.user }} {{ instance.server }}</li>
          }
        </ul>
      </div>
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class HeaderTrialPage {
  private readonly sheets = inject(SheetService);
  protected readonly links = inject(ClickToolService);
  protected readonly qr = inject(QrDialog);

  /**
   * Nothing fills this when the page opens, so accounts saved earlier appear only after the first
   * `addInstance`.
   */
  protected readonly saved = signal<MultiInstances[]>([]);

  /**
   * Reads the whole store again instead of using what the sheet returns, so the list matches the
   * stored accounts whatever was done in the sheet. If `open` rejects, the list keeps its old
   * content.
   */
  protected async addInstance(): Promise<void> {
    // The import runs inside the callback, so the code of the sheet's page is fetched when it is
    // needed and not with this page.
    await this.sheets.open(() => import('@ui/forms/instances/add-instances.page').then((m) => m.AddInstancesPage), {});
    this.saved.set(await MultiInstances.all());
  }
}
