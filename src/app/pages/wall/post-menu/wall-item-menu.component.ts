import { Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { WallDataService } from '@data/wall/wall-data.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { closeSheet, SheetService } from '@ui/basics/sheet/sheet.service';
import { PostActionService } from './post-action.service';

/** The menu of a post. It closes with true once something was done with the post; see `PostMenuService`. */
@Component({
  selector: 'app-wall-item-menu',
  imports: [IconComponent, TranslatePipe],
  templateUrl: './wall-item-menu.component.html',
  styleUrl: '../../../../theme/menu.css',
})
export class WallItemMenuComponent {
  private readonly wall = inject(WallDataService);
  private readonly action = inject(PostActionService);
  private readonly sheets = inject(SheetService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The post's id. */
  readonly dataId = input.required<number>();
  readonly iamAutor = input(false);

  private readonly acting = new OneAtATime();
  protected readonly busy = this.acting.busy;

  protected onClick_Private(): Promise<void> {
    return this.act(() => this.wall.setPrivate(this.dataId()));
  }

  protected onClick_Delete(): Promise<void> {
    return this.act(() => this.wall.setDelete(this.dataId()));
  }

  protected onClick_Hide(): Promise<void> {
    return this.act(() => this.wall.setHide(this.dataId()));
  }

  protected onClick_Follow(): Promise<void> {
    return this.act(() => this.wall.setToggleFollow(this.dataId()));
  }

  protected async onClick_Comments(): Promise<void> {
    const load = () => import('../report/wall-options-report.page').then((m) => m.WallOptionsReportPage);
    const isSent = await this.sheets.open<boolean>(load, { dataid: this.dataId() });
    closeSheet(this.element, !!isSent);
  }

  /** Stays open after a failure, so that the user can try again. */
  private async act(action: () => Promise<unknown>): Promise<void> {
    if (await this.acting.run(() => this.action.act(action()))) closeSheet(this.element, true);
  }
}
