import { EnvironmentInjector, inject, Injectable, runInInjectionContext, type Type } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';

type Load = () => Promise<Type<unknown>>;

/**
 * Opens components over the page, and loads them when they are first needed. All resolve with what the component
 * closes itself with (see `closeSheet`), or with undefined when the user leaves it. A second tap while one is on its
 * way opens no second one, and one whose screen was left meanwhile stays away.
 */
@Injectable({ providedIn: 'root' })
export class SheetService {
  private readonly injector = inject(EnvironmentInjector);
  private readonly loading = inject(LoadingService);

  private readonly navigator = inject(NavigatorService);
  private opening = false;

  /** A sheet at the foot of the screen; with another class, or an empty one, a dialog of that look. */
  open<Result>(load: Load, inputs: object, cssClass = 'sheet-modal'): Promise<Result | undefined> {
    return this.present(load, async (component) => {
      const { ModalController } = await import('@ionic/angular/modal-controller');
      const modals = runInInjectionContext(this.injector, () => new ModalController());
      return modals.create({ component, componentProps: { ...inputs }, cssClass });
    });
  }

  /** A small menu that hangs on the tapped button. */
  openMenu<Result>({ currentTarget }: Event, load: Load, inputs: object): Promise<Result | undefined> {
    const button = currentTarget as HTMLElement;
    // The whole button, not the icon in it.
    const event = { target: button } as unknown as Event;
    const name = button.ariaLabel ?? button.innerText;
    return this.present(load, async (component) => {
      const { PopoverController } = await import('@ionic/angular/popover-controller');
      const menus = runInInjectionContext(this.injector, () => new PopoverController());
      const htmlAttributes = { role: 'dialog', 'aria-label': name };
      return menus.create({ component, componentProps: { ...inputs }, event, htmlAttributes, translucent: true });
    });
  }

  private async present<Result>(
    load: Load,
    create: (component: Type<unknown>) => Promise<HTMLIonModalElement | HTMLIonPopoverElement>,
  ): Promise<Result | undefined> {
    if (this.opening) return undefined;
    this.opening = true;
    const isStillHere = this.navigator.here();
    try {
      const overlay = await create(await load());
      if (!isStillHere()) {
        this.opening = false;
        return void overlay.remove();
      }
      // From now on it covers what was tapped, and what stands in it may open the next one.
      overlay.addEventListener('willPresent', () => (this.opening = false), { once: true });
      overlay.addEventListener('willPresent', () => nameByHeading(overlay), { once: true });
      await overlay.present();
      return (await overlay.onDidDismiss<Result>()).data;
    } catch (failure) {
      this.opening = false;
      this.loading.showError(failure);
      return undefined;
    }
  }
}

/** The kit keeps a sheet's role in its shadow, where no attribute can point at the heading. */
function nameByHeading(overlay: HTMLElement): void {
  const heading = overlay.querySelector('h1, h2')?.textContent.trim();
  if (heading) overlay.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', heading);
}

/** Closes the sheet or menu in which an element stands and hands over its result; without one nothing was chosen. */
export function closeSheet(within: HTMLElement, result?: unknown): void {
  const overlay = within.closest<HTMLIonModalElement | HTMLIonPopoverElement>('ion-modal, ion-popover');
  void overlay?.dismiss(result);
}
