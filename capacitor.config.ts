import { existsSync, readFileSync } from 'node:fs';

import type { CapacitorConfig } from '@capacitor/cli';

/** What the app was built with. A build for testers can ask a server on their own network, which speaks plain HTTP. */
const settings = 'dist/device-settings.json';
const forTesters = existsSync(settings) && JSON.parse(readFileSync(settings, 'utf8')).loginSettingsEnabled;

const ownFolder = { symlink: true };

/** The phone's shell around the app: `npm run build:device`, then `npx cap add android` or `ios`. */
const config: CapacitorConfig = {
  appId: 'nz.co.quenlow.vantelle',
  appName: 'Vantelle',
  webDir: 'dist/device',
  // The bridge would write what passes over it, and with it the session's token.
  loggingBehavior: 'none',
  // Another scheme or host name would be another origin: the records that wait on people's phones would be gone.
  server: {
    androidScheme: 'https',
    iosScheme: 'capacitor',
    hostname: 'localhost',
    cleartext: forTesters,
    errorPath: 'assets/cannot-open.html',
  },
  // What the framework supports.
  android: { minWebViewVersion: 119 },
  ios: { preferredContentMode: 'mobile' },
  // Xcode knows a package by the name of its folder, and Google's own packages have folders of the same names.
  experimental: {
    ios: {
      spm: {
        packageOptions: {
          '@capacitor-firebase/analytics': ownFolder,
          '@capacitor-firebase/crashlytics': ownFolder,
          '@capacitor-firebase/messaging': ownFolder,
          '@capacitor-firebase/performance': ownFolder,
        },
      },
    },
  },
  plugins: {
    // Android shows no message on top of the app in use. An iPhone would, and its tap would only count on a later return.
    FirebaseMessaging: { presentationOptions: [] },
    SplashScreen: { launchAutoHide: false },
    SystemBars: { initialViewportFitValueHint: 'cover' },
  },
};

export default config;
