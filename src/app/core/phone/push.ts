import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** What the phone reports about push notices. */
export interface PushListener {
  registered(token: string): void;
  failed(error: unknown): void;
  /** A notice came while the app is open. */
  received(data: Record<string, unknown>): void;
  tapped(data: Record<string, unknown>): void;
}

/** Push notices of the phone; a browser has none: there permission is refused and nothing ever arrives. */
@Injectable({ providedIn: 'root' })
export class PushFacility {
  private readonly phone = inject(Phone);

  /** True when the user lets the app show notices. Rejects where the app was built without the plugin. */
  requestPermission(): Promise<boolean> {
    return this.phone.ask(
      { kind: 'push-permission' },
      async () => (await (await plugin()).PushNotifications.requestPermissions()).receive === 'granted',
      () => this.phone.isPhone,
    );
  }

  /** The token comes to `registered` of the listener, a refusal to `failed`. */
  register(): Promise<void> {
    return this.phone.handOver(
      { kind: 'push-register' },
      async () => (await plugin()).PushNotifications.register(),
      () => undefined,
    );
  }

  /** Gives the token back, and takes the notices away that are shown. Without a line, Android keeps the token unsaid. */
  unregister(): Promise<void> {
    return this.phone.tell(
      { kind: 'push-unregister' },
      async () => {
        const { PushNotifications } = await plugin();
        await Promise.all([PushNotifications.removeAllDeliveredNotifications(), PushNotifications.unregister()]);
      },
      () => undefined,
    );
  }

  /** To be called once; what arrived before waits for the listener. */
  async listen(on: PushListener): Promise<void> {
    const { trial, isPhone } = this.phone;
    if (trial) {
      trial.listen('deliverToken', (token) => on.registered(token));
      trial.listen('deliverNotice', (data) => on.received(data));
      trial.listen('deliverTap', (data) => on.tapped(data));
    } else if (isPhone) {
      await listenToPlugin(on);
    }
  }
}

const plugin = () => import('@capacitor/push-notifications');

async function listenToPlugin(on: PushListener): Promise<void> {
  const { PushNotifications } = await plugin();
  await Promise.all([
    PushNotifications.addListener('registration', ({ value }) => on.registered(value)),
    PushNotifications.addListener('registrationError', ({ error }) => on.failed(error)),
    PushNotifications.addListener('pushNotificationReceived', ({ data }) => on.received(data ?? {})),
    PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      on.tapped(notification.data ?? {}),
    ),
  ]);
}
