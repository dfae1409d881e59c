/// <reference types="@capacitor/push-notifications" />
/// <reference types="@capacitor/splash-screen" />
import type { CapacitorConfig } from '@capacitor/cli';
import { existsSync } from 'node:fs';
import project from './package.json' with { type: 'json' };

const PUSH = '@capacitor/push-notifications';
const hasPushService = existsSync('android/app/google-services.json');

const config: CapacitorConfig = {
  appId: process.env['VELQUIN_APP_ID'] || 'com.velquin.app',
  appName: 'Velquin',
  webDir: 'www',
  android: {
    // Without the push service's file, an app with this plugin would end when it asks for a push token.
    includePlugins: Object.keys(project.dependencies).filter((name) => name !== PUSH || hasPushService),
  },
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
