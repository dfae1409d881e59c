import { AppLauncher } from '@capacitor/app-launcher';

/** Opens an address in the phone's app for it; fails when there is none. */
export async function openInApp(address: string): Promise<void> {
  const { completed } = await AppLauncher.openUrl({ url: address });
  if (!completed) throw new Error(`No app opens ${address.split(':')[0]} addresses.`);
}
