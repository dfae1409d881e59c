import { inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { UsersService } from '@core/session/users.service';
import type { WallPost } from '@data/social/models-wall';
import { SheetService } from '@ui/sheet/sheet.service';

/** Opens the menu of a post: what its author, or another reader, may do with it. */
@Injectable({ providedIn: 'root' })
export class PostMenuService {
  private readonly users = inject(UsersService);
  private readonly sheets = inject(SheetService);
  private readonly loading = inject(LoadingService);

  /** What was last asked of the server. It may outlast the menu or the report, which a tap beside them closes. */
  private acting?: Promise<boolean>;

  /**
   * True once something was done with the post (made private, deleted, hidden, no longer followed, reported):
   * the wall has to be read anew. False when the menu was only looked at.
   */
  async open({ currentTarget }: Event, post: Pick<WallPost, 'id' | 'author_id'>): Promise<boolean> {
    const user = await this.users.loadLocalUserInfo();
    const load = () => import('./wall-item-menu.component').then((m) => m.WallItemMenuComponent);
    const inputs = { dataId: post.id, iamAutor: user?.partner_id === post.author_id };
    this.acting = undefined;
    const isDone = await this.sheets.openMenu<boolean>({ currentTarget } as Event, load, inputs);
    return isDone || ((await this.acting) ?? false);
  }

  /** Runs one of the menu's actions; a failure is told, and gives false. */
  act(action: Promise<unknown>): Promise<boolean> {
    this.loading.show();
    this.acting = action.then(
      () => {
        this.loading.hide();
        return true;
      },
      (failure) => {
        this.loading.showError(failure);
        return false;
      },
    );
    return this.acting;
  }
}
