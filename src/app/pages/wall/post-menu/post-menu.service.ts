import { inject, Injectable } from '@angular/core';
import { UsersService } from '@core/session/users.service';
import type { WallPost } from '@data/wall/wall.models';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import { PostActionService } from './post-action.service';

/** Opens the menu of a post: what its author, or another reader, may do with it. */
@Injectable({ providedIn: 'root' })
export class PostMenuService {
  private readonly users = inject(UsersService);
  private readonly sheets = inject(SheetService);
  private readonly action = inject(PostActionService);

  /**
   * True once something was done with the post (made private, deleted, hidden, no longer followed, reported):
   * the wall has to be read anew. False when the menu was only looked at.
   */
  async open({ currentTarget }: Event, post: Pick<WallPost, 'id' | 'author_id'>): Promise<boolean> {
    const user = await this.users.loadLocalUserInfo();
    const load = () => import('./wall-item-menu.component').then((m) => m.WallItemMenuComponent);
    const inputs = { dataId: post.id, iamAutor: user?.partner_id === post.author_id };
    return this.action.outcomeOf(this.sheets.openMenu<boolean>({ currentTarget } as Event, load, inputs));
  }
}
