import { EnvironmentInjector, inject, Injectable, runInInjectionContext, type Type } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';

/** Opens a component in a sheet at the foot of the screen. The component is loaded when it is first needed. */
@Injectable({ providedIn: 'root' })
export class SheetService {
  private readonly injector = inject(EnvironmentInjector);
  private readonly loading = inject(LoadingService);

  private opening = false;

  /**
   * Resolves with what the component closes the sheet with (see `closeSheet`), or with undefined when the user
   * leaves it. A second tap while the sheet is on its way opens no second one.
   */
  async open<Result>(
    load: () => Promise<Type<unknown>>,
    inputs: object,
    cssClass = 'sheet-modal',
  ): Promise<Result | undefined> {
    if (this.opening) return undefined;
    this.opening = true;
    try {
      const [component, { ModalController }] = await Promise.all([load(), import('@ionic/angular/modal-controller')]);
      const modals = runInInjectionContext(this.injector, () => new ModalController());
      const sheet = await modals.create({ component, componentProps: { ...inputs }, cssClass });
      await sheet.present();
      this.opening = false;
      return (await sheet.onDidDismiss<Result>()).data;
    } catch (failure) {
      this.loading.showError(failure);
      return undefined;
    } finally {
      this.opening = false;
    }
  }
}

/** Closes the sheet in which an element stands and hands over its result; without one nothing was chosen. */
export function closeSheet(within: HTMLElement, result?: unknown): void {
  void within.closest<HTMLIonModalElement>('ion-modal')?.dismiss(result);
}
