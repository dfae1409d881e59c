/// <reference types="@capacitor/push-notifications" />
/// <reference types="@capacitor/splash-screen" />
import type { CapacitorConfig } from '@capacitor/cli';

const config: CapacitorConfig = {
  appId: process.env['VELQUIN_APP_ID'] || 'com.velquin.app',
  appName: 'Velquin',
  webDir: 'www',
  plugins: {
    // The pages' origin is the phone, so a server without cross-origin rules only answers requests sent natively.
    CapacitorHttp: { enabled: true },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    // The app hides it when its start is done.
    SplashScreen: { launchAutoHide: false },
    SocialLogin: { providers: { apple: true, facebook: true, google: true, twitter: false } },
  },
};

export default config;
