// Capacitor makes the projects for Android Studio and Xcode from its own template. What this app needs of a phone beyond
// that is written into them here, each time Capacitor has updated them.
import { cpSync, readFileSync, writeFileSync } from 'node:fs';

import { launchScheme, siblingApps } from '../src/core/configuration/sibling-apps.ts';

const siblings = Object.values(siblingApps);
/** Nothing is collected until the app's user has agreed; then the app itself turns these on. */
const collecting = {
  android: [
    'firebase_analytics_collection_enabled',
    'firebase_crashlytics_collection_enabled',
    'firebase_performance_collection_enabled',
  ],
  ios: [
    'FIREBASE_ANALYTICS_COLLECTION_ENABLED',
    'FirebaseCrashlyticsCollectionEnabled',
    'firebase_performance_collection_enabled',
  ],
};

if (process.env.CAPACITOR_PLATFORM_NAME === 'android') prepareAndroid();
if (process.env.CAPACITOR_PLATFORM_NAME === 'ios') prepareIPhone();

function prepareAndroid(): void {
  const manifest = 'android/app/src/main/AndroidManifest.xml';
  // A backup of yesterday would send old versions of records again from a new phone.
  change(manifest, 'android:allowBackup="true"', 'android:allowBackup="false"');
  addAfter(
    manifest,
    '<category android:name="android.intent.category.LAUNCHER" />\n            </intent-filter>',
    `

            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${launchScheme}" />
            </intent-filter>`,
  );
  const off = collecting.android.map(
    (name) => `\n        <meta-data android:name="${name}" android:value="false" />`,
  );
  addAfter(manifest, 'android:theme="@style/AppTheme">', off.join(''));
  const packages = siblings.map(
    ({ androidPackage }) => `        <package android:name="${androidPackage}" />\n`,
  );
  addAfter(manifest, '<!-- Permissions -->', `\n\n    <queries>\n${packages.join('')}    </queries>`);

  cpSync('scripts/android', 'android/app/src/main/java/nz/co/quenlow/vantelle', { recursive: true });

  // Without its build plug-in the crash reporter ends the app at the start.
  addAfter(
    'android/build.gradle',
    'dependencies {',
    "\n        classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'",
  );
  addAfter(
    'android/app/build.gradle',
    "apply plugin: 'com.google.gms.google-services'",
    "\n        apply plugin: 'com.google.firebase.crashlytics'",
  );
}

function prepareIPhone(): void {
  const off = collecting.ios.map((name) => `\n	<key>${name}</key>\n	<false/>`);
  const schemes = siblings.map(({ iosScheme }) => `<string>${iosScheme}</string>`).join('');
  addAfter(
    'ios/App/App/Info.plist',
    '<plist version="1.0">\n<dict>',
    `
	<key>CFBundleURLTypes</key>
	<array><dict><key>CFBundleURLSchemes</key><array><string>${launchScheme}</string></array></dict></array>
	<key>LSApplicationQueriesSchemes</key>
	<array>${schemes}</array>${off.join('')}`,
  );
  addAfter(
    'ios/App/App/AppDelegate.swift',
    'class AppDelegate: NSObject, UIApplicationDelegate {',
    `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
`,
  );
}

function addAfter(file: string, place: string, text: string): void {
  change(file, place, place + text);
}

/** Does nothing when the file already reads as it should. */
function change(file: string, from: string, to: string): void {
  const now = readFileSync(file, 'utf8');
  if (now.includes(to)) return;
  if (!now.includes(from)) throw new Error(`${file} is not as expected: it has no ${from}`);
  writeFileSync(file, now.replace(from, to));
}
