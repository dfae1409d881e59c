/*
 * Sends what a reader chooses in a post's menu to the wall service, and closes the menu once that
 * is settled. Four handlers hand their request to act, which runs it through the action runner and
 * lets one shared Delivery follow what becomes of it. The fifth opens the report sheet instead and
 * doesn't pass through act.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { Delivery } from '@core/server/delivery';
import { WallDataService } from '@data/wall/wall-data.service';
import { injectActionRunner } from '@ui/basics/actions/action-runner';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet, SheetService } from '@ui/basics/sheet/sheet.service';

/** The menu of a post: what its author, or another reader, may do with it. */
@Component({
  selector: 'app-wall-item-menu',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './wall-item-menu.component.html',
  styleUrl: '../../../../theme/menu.css',
})
export class WallItemMenuComponent {
  private readonly wall = inject(WallDataService);
  private readonly sheets = inject(SheetService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The post's id. */
  readonly dataId = input.required<number>();
  /**
   * True where the reader's partner_id equals the post's author_id. The opener works that out;
   * left out, it counts as false.
   */
  readonly iamAutor = input(false);

  protected readonly runner = injectActionRunner();
  private readonly delivery = new Delivery();

  protected onClick_Private(): Promise<void> {
    return this.act(() => this.wall.setPrivate(this.dataId()));
  }

  protected onClick_Delete(): Promise<void> {
    return this.act(() => this.wall.setDelete(this.dataId()), true);
  }

  protected onClick_Hide(): Promise<void> {
    return this.act(() => this.wall.setHide(this.dataId()));
  }

  protected onClick_Follow(): Promise<void> {
    return this.act(() => this.wall.setToggleFollow(this.dataId()));
  }

  protected async onClick_Comments(): Promise<void> {
    const load = () => import('../report/wall-options-report.page').then((m) => m.WallOptionsReportPage);
    await this.sheets.open(load, { dataid: this.dataId() });
    // The menu stays in place until open has resolved.
    closeSheet(this.element);
  }

  /** Stays open after a refusal, so that the user can try again. Without an answer, the wall shows what became of it. */
  private async act(send: () => Promise<unknown>, destroys = false): Promise<void> {
    // The request is handed over as a function, so nothing is sent before the runner calls run,
    // and the post's id is read at that moment. Deletion alone sets destroys.
    const isDone = await this.runner.run({ destroys, run: () => this.delivery.of(send()) });
    if (isDone || this.delivery.isInDoubt) closeSheet(this.element);
  }
}
