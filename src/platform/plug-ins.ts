// All plug-ins, in one file that only a phone loads.
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import type { FirebaseMessagingPlugin } from '@capacitor-firebase/messaging';
import type { FirebasePerformancePlugin } from '@capacitor-firebase/performance';
import { registerPlugin } from '@capacitor/core';

export { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
export { FirebaseCrashlytics } from '@capacitor-firebase/crashlytics';
export { App } from '@capacitor/app';
export { AppLauncher } from '@capacitor/app-launcher';
export { Capacitor, CapacitorHttp } from '@capacitor/core';
export { Device } from '@capacitor/device';
export { FileViewer } from '@capacitor/file-viewer';
export { Directory, Encoding, Filesystem } from '@capacitor/filesystem';
export { Keyboard } from '@capacitor/keyboard';
export { Network } from '@capacitor/network';
export { Preferences } from '@capacitor/preferences';
export { ScreenOrientation } from '@capacitor/screen-orientation';
export { SplashScreen } from '@capacitor/splash-screen';
export { StatusBar, Style } from '@capacitor/status-bar';

// Only the phone's part of these packages: importing them would add the browser's part, with a whole library.
export const FirebaseAnalytics = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics');
export const FirebaseMessaging = registerPlugin<FirebaseMessagingPlugin>('FirebaseMessaging');
export const FirebasePerformance = registerPlugin<FirebasePerformancePlugin>('FirebasePerformance');

/** The app's own: SiblingAppPlugin.java in scripts/android. */
export const SiblingApp = registerPlugin<{
  open(options: { address: string; androidPackage: string }): Promise<void>;
}>('SiblingApp');
