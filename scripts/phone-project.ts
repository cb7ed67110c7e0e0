// Capacitor makes the projects for Android Studio and Xcode from its own template. What this app needs of a phone beyond
// that is written into them here, each time Capacitor has updated them. The files of scripts/android and scripts/ios are
// laid over the template's.
import { cpSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

import { launchScheme, siblingApps } from '../src/core/configuration/sibling-apps.ts';

const siblings = Object.values(siblingApps);
/** Off until the user has agreed; then the app turns them on. */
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
const xcode = 'ios/App/App.xcodeproj/project.pbxproj';

const {
  CAPACITOR_ROOT_DIR: project,
  CAPACITOR_PLATFORM_NAME: platform,
  CAPACITOR_CONFIG: config,
} = process.env;
if (project) process.chdir(project);
const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
/** The stores want a higher number for each version: 1.52.0 is 1052000. */
const buildNumber = version.split('.').reduce((sum: number, part: string) => sum * 1000 + Number(part), 0);

if (platform === 'android') prepareAndroid();
if (platform === 'ios') prepareIPhone();

function prepareAndroid(): void {
  layOver('scripts/android', 'android/app/src/main');

  const manifest = 'android/app/src/main/AndroidManifest.xml';
  // From an old backup, a new phone would send outdated records again.
  change(
    manifest,
    /android:allowBackup="\w+"/,
    `android:allowBackup="false"
        android:dataExtractionRules="@xml/data_extraction_rules"`,
  );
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
  const messages = `
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_icon"
            android:resource="@drawable/ic_notification" />
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_channel_id"
            android:value="fcm_default_channel" />`;
  addAfter(manifest, 'android:theme="@style/AppTheme">', off.join('') + messages);
  const packages = siblings.map(
    ({ androidPackage }) => `        <package android:name="${androidPackage}" />\n`,
  );
  addAfter(manifest, '<!-- Permissions -->', `\n\n    <queries>\n${packages.join('')}    </queries>`);

  change(
    'android/app/src/main/res/values/styles.xml',
    '<item name="android:background">@drawable/splash</item>',
    `<item name="windowSplashScreenBackground">@color/ic_launcher_background</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/ic_launcher_foreground</item>`,
  );

  const app = 'android/app/build.gradle';
  change(app, /versionName ".*"/, `versionName "${version}"`);
  change(app, /versionCode \d+\n/, `versionCode ${buildNumber}\n`);
  // Without its build plug-in the crash reporter ends the app at the start. The template leaves out the settings of
  // Firebase in silence when their file is missing; this way the build says so.
  change(
    app,
    /try \{[^]*/,
    "apply plugin: 'com.google.gms.google-services'\napply plugin: 'com.google.firebase.crashlytics'\n",
  );
  addAfter(
    'android/build.gradle',
    'dependencies {',
    "\n        classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'",
  );
}

function prepareIPhone(): void {
  layOver('scripts/ios', 'ios/App/App');

  const off = collecting.ios.map((name) => `	<key>${name}</key>\n	<false/>\n`);
  const schemes = siblings.map(({ iosScheme }) => `<string>${iosScheme}</string>`).join('');
  const plainHttp = JSON.parse(config ?? '{}').server?.cleartext
    ? '	<key>NSAppTransportSecurity</key>\n	<dict><key>NSAllowsArbitraryLoads</key><true/></dict>\n'
    : '';
  change(
    'ios/App/App/Info.plist',
    /<dict>[^]*?\t<key>CFBundleDevelopmentRegion/,
    `<dict>
	<key>CFBundleURLTypes</key>
	<array><dict><key>CFBundleURLSchemes</key><array><string>${launchScheme}</string></array></dict></array>
	<key>LSApplicationQueriesSchemes</key>
	<array>${schemes}</array>
${off.join('')}${plainHttp}	<key>CFBundleDevelopmentRegion`,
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

  // What the framework supports.
  change(xcode, /IPHONEOS_DEPLOYMENT_TARGET = .*;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 17.0;');
  change(xcode, /MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`);
  change(xcode, /CURRENT_PROJECT_VERSION = .*;/g, `CURRENT_PROJECT_VERSION = ${buildNumber};`);
  const information = 'INFOPLIST_FILE = App/Info.plist;';
  // Otherwise the linker drops parts of Google's analytics, and the app crashes when it calls them.
  const links = 'OTHER_LDFLAGS = "$(inherited) -ObjC";';
  const rights = 'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;';
  change(xcode, RegExp(information, 'g'), [rights, links, information].join('\n\t\t\t\t'));
  addToApp('GoogleService-Info.plist', 'A000001');
  addToApp('PrivacyInfo.xcprivacy', 'A000002');
}

/** Xcode lists each file of an app in four places. This one is added wherever config.xml is. */
function addToApp(file: string, id: string): void {
  const now = readFileSync(xcode, 'utf8');
  if (now.includes(file)) return;
  const added = now.replace(/^.*config\.xml.*\n/gm, (line) => {
    const own = line.replace('path = config.xml', `path = "${file}"`).replaceAll('2FAD976', id);
    return line + own.replaceAll('config.xml', file);
  });
  writeFileSync(xcode, added);
}

/** Deletes the template's pictures: some would replace the app's. */
function layOver(own: string, template: string): void {
  for (const picture of globSync(`${template}/{res,Assets.xcassets}/**/*.png`)) rmSync(picture);
  cpSync(own, template, { recursive: true });
}

function addAfter(file: string, place: string, text: string): void {
  change(file, place, place + text);
}

/** Does nothing when the file already reads as it should. */
function change(file: string, from: string | RegExp, to: string): void {
  const now = readFileSync(file, 'utf8');
  if (now.includes(to)) return;
  const changed = now.replace(from, () => to);
  if (changed === now) throw new Error(`${file} is not as expected: it has no ${from}`);
  writeFileSync(file, changed);
}
