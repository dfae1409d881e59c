import { inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';

/** Runs what a post's menu or report asks of the server. It may outlast both, since a tap beside them closes them. */
@Injectable({ providedIn: 'root' })
export class PostActionService {
  private readonly loading = inject(LoadingService);

  private acting?: Promise<boolean>;

  /** A failure is told, and gives false. */
  act(action: Promise<unknown>): Promise<boolean> {
    this.acting = this.loading.during(action).then(
      () => true,
      (failure) => {
        this.loading.showError(failure);
        return false;
      },
    );
    return this.acting;
  }

  /** Whether the menu, or the last action begun while it was open, has done something. */
  async outcomeOf(menu: Promise<boolean | undefined>): Promise<boolean> {
    this.acting = undefined;
    return (await menu) || ((await this.acting) ?? false);
  }
}
