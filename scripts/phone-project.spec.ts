// @vitest-environment jsdom
import { execFile } from 'node:child_process';
import {
  cpSync,
  existsSync,
  globSync,
  mkdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { promisify } from 'node:util';

const home = resolve('.cache/phone-projects');
const res = 'android/app/src/main/res';
const { version } = JSON.parse(readFileSync('package.json', 'utf8'));

/** Capacitor writes into the plug-ins too, so the projects get plug-ins of their own. */
beforeAll(async () => {
  // Capacitor's `add` refuses a platform whose folder is already there, so nothing of an earlier
  // run may remain.
  rmSync(home, { recursive: true, force: true });
  mkdirSync(join(home, 'dist/device'), { recursive: true });
  writeFileSync(join(home, 'dist/device/index.html'), '<html></html>');
  for (const file of ['package.json', 'capacitor.config.ts']) cpSync(file, join(home, file));
  for (const maker of ['@capacitor', '@capacitor-firebase', '@aparajita']) {
    cpSync(join('node_modules', maker), join(home, 'node_modules', maker), { recursive: true });
  }
  // phone-project.ts changes into the project's root and reads scripts/android and scripts/ios
  // from there.
  symlinkSync(resolve('scripts'), join(home, 'scripts'));
  // Plain HTTP is allowed at first; the last test relies on that before it turns it off.
  await make('add', { loginSettingsEnabled: true });
}, 60_000);

async function make(command: 'add' | 'update', settings: object): Promise<void> {
  writeFileSync(join(home, 'dist/device-settings.json'), JSON.stringify(settings));
  const capacitor = resolve('node_modules/@capacitor/cli/bin/capacitor');
  // A command that exits with an error rejects, which fails the setup or the test that called it.
  await Promise.all(
    ['android', 'ios'].map((platform) =>
      promisify(execFile)(process.execPath, [capacitor, command, platform], { cwd: home }),
    ),
  );
}

const read = (file: string) => readFileSync(join(home, file), 'utf8');
const all = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map((match) => match[1]!);
function xml(file: string): Document {
  const document = new DOMParser().parseFromString(read(file), 'application/xml');
  // DOMParser doesn't throw at broken XML but returns a document with a parsererror in it.
  if (document.querySelector('parsererror')) throw new Error(`${file} is no XML`);
  return document;
}
/**
 * Drops duplicates as well, so one remaining name means that all were alike.
 */
const sorted = (names: Iterable<string>) => [...new Set(names)].sort();

describe('the project for Android Studio', () => {
  // A function, because the body of `describe` runs before `beforeAll` has made the projects. The
  // Gradle paths start from android/, so without their ../ they start from the root.
  const plugIns = () =>
    all(read('android/capacitor.settings.gradle'), /new File\('\.\.\/(.*?)'\)/g).map((folder) => ({
      build: read(`${folder}/build.gradle`),
      manifest: xml(`${folder}/src/main/AndroidManifest.xml`),
    }));

  it('has nothing that the build refuses, and says so when the settings of Firebase are missing', () => {
    const app = read('android/app/build.gradle');
    for (const build of [app, ...plugIns().map((plugIn) => plugIn.build)]) {
      expect(build).not.toContain("'proguard-android.txt'");
    }
    // Only lines without indentation count, so a plug-in applied inside an indented condition
    // would be missing from this list.
    expect(all(app, /^apply plugin: '(.*)'/gm)).toEqual([
      'com.android.application',
      'com.google.gms.google-services',
      'com.google.firebase.crashlytics',
    ]);
    expect(app).toContain(`versionName "${version}"`);
  });

  it('finds each picture, colour and style that it names', () => {
    const files = globSync(`{${res},node_modules/@capacitor/android/capacitor/src/main/res}/**/*.xml`, {
      cwd: home,
    });
    const manifest = 'android/app/src/main/AndroidManifest.xml';
    const named = [manifest, ...files].flatMap((file) =>
      all(read(file), /"?@((?:drawable|mipmap|color|style|string|xml)\/[\w.]+)/g),
    );
    // A resource is either a file, so that drawable-v24/splash.xml gives drawable/splash, or an
    // entry in one, so that a color entry named accent gives color/accent. Pictures in other
    // formats aren't gathered.
    const there = files.flatMap((file) => [
      `${basename(join(file, '..')).split('-')[0]}/${basename(file, '.xml')}`,
      ...[...xml(file).querySelectorAll('resources > [name]')].map(
        (it) => `${it.tagName}/${it.getAttribute('name')}`,
      ),
    ]);
    expect(sorted(named).filter((name) => !there.includes(name))).toEqual([]);
    expect(named).toContain('drawable/ic_notification');
  });

  it('asks for no more than the app needs, and answers its links', () => {
    const manifest = xml('android/app/src/main/AndroidManifest.xml');
    // The build merges the plug-ins' manifests into the app's, so a permission that a plug-in asks
    // for becomes the app's too.
    const permissions = [manifest, ...plugIns().map((plugIn) => plugIn.manifest)].flatMap((it) =>
      [...it.querySelectorAll('uses-permission')].map((permission) =>
        permission.getAttribute('android:name')!,
      ),
    );
    expect(sorted(permissions).map((name) => name.replace('android.permission.', ''))).toEqual([
      'ACCESS_NETWORK_STATE',
      'INTERNET',
      'POST_NOTIFICATIONS',
      'WAKE_LOCK',
    ]);
    expect(manifest.querySelector('data')!.getAttribute('android:scheme')).toBe('corvanevantelle');
  });

  it('lets no old records move to another phone', () => {
    const application = xml('android/app/src/main/AndroidManifest.xml').querySelector('application')!;
    expect(application.getAttribute('android:allowBackup')).toBe('false');
    // For apps that target Android 12 or later, allowBackup alone may not stop a transfer from
    // phone to phone.
    expect(application.getAttribute('android:dataExtractionRules')).toBe('@xml/data_extraction_rules');
  });
});

describe('the project for Xcode', () => {
  const project = () => read('ios/App/App.xcodeproj/project.pbxproj');

  it('wants one generation of Firebase, and no two packages of one name', () => {
    const folder = 'ios/App/CapApp-SPM';
    const packages = all(read(`${folder}/Package.swift`), /path: "(.*?)"/g);
    // The paths start from the folder of the app's Package.swift. What is captured is the version
    // of Firebase that a package asks for, as written.
    const wanted = packages.flatMap((path) =>
      all(read(join(folder, path, 'Package.swift')), /firebase-ios-sdk\.git", (.*)\)/g),
    );
    expect(wanted).toHaveLength(4);
    expect(sorted(wanted)).toHaveLength(1);
    // Swift Package Manager knows a local package by the last part of its path, so two equal ones
    // would clash.
    expect(sorted(packages.map((path) => basename(path)))).toHaveLength(packages.length);
    expect(packages.filter((path) => path.includes('@capacitor-firebase'))).toEqual([]);
  });

  it('has the settings of Firebase and all else that the app is made of', () => {
    // Objects are defined two tabs deep. addToApp derives new ids from those of config.xml; two
    // alike, or a reference without a definition, would damage the project.
    const ids = all(project(), /^\t\t(\w{24}) .*= \{/gm);
    expect(ids).toHaveLength(new Set(ids).size);
    expect(sorted(all(project(), /\b([0-9A-F]{24})\b/g)).filter((id) => !ids.includes(id))).toEqual([]);

    // The comma limits this to the list of the build phase; the definition of an entry has no
    // comma there.
    const resources = all(project(), /(\S+) in Resources \*\/,/g);
    expect(resources).toEqual(expect.arrayContaining(['GoogleService-Info.plist', 'PrivacyInfo.xcprivacy']));
    const missing = resources.filter(
      (name) => !globSync(`ios/App/App/{,Base.lproj/}${name}`, { cwd: home }).length,
    );
    expect(missing).toEqual(['GoogleService-Info.plist']);

    // An image without a filename fails here too, as `join` throws at undefined.
    const pictures = globSync('ios/App/App/Assets.xcassets/*/Contents.json', { cwd: home }).flatMap((file) =>
      JSON.parse(read(file)).images.map(({ filename }: { filename: string }) =>
        join(home, file, '..', filename),
      ),
    );
    expect(pictures.filter((picture) => !existsSync(picture))).toEqual([]);
  });

  it('has its version, may get messages, and answers its links', () => {
    expect(sorted(all(project(), /MARKETING_VERSION = (.*);/g))).toEqual([version]);
    expect(sorted(all(project(), /IPHONEOS_DEPLOYMENT_TARGET = (.*);/g))).toEqual(['17.0']);
    // Not passed through `sorted`, so duplicates stay: each of the two build configurations needs
    // this line.
    expect(all(project(), /CODE_SIGN_ENTITLEMENTS = (.*);/g)).toEqual([
      'App/App.entitlements',
      'App/App.entitlements',
    ]);
    expect(project().match(/-ObjC/g)).toHaveLength(2);
    expect(xml('ios/App/App/App.entitlements').querySelector('key')!.textContent).toBe('aps-environment');
    // This is the first string because prepareIPhone puts the URL types at the top of the
    // dictionary.
    expect(xml('ios/App/App/Info.plist').querySelector('string')!.textContent).toBe('corvanevantelle');
  });
});

it('lets only builds for testers speak plain HTTP, and changes nothing else when they are made again', async () => {
  const files = [
    'android/app/src/main/AndroidManifest.xml',
    'ios/App/App/Info.plist',
    'android/app/build.gradle',
    'ios/App/App.xcodeproj/project.pbxproj',
  ];
  const [manifest, information, ...rest] = files.map(read) as [string, string, ...string[]];
  // The second pattern takes two lines, the key and the dictionary below it, as prepareIPhone
  // writes them.
  const allowed = [
    / android:networkSecurityConfig="@xml\/network_security_config"/,
    /\t<key>NSAppTransportSecurity.*\n.*\n/,
  ] as const;
  expect(manifest).toMatch(allowed[0]);
  expect(information).toMatch(allowed[1]);

  // Updating runs phone-project.ts over files it has already changed, so a text added twice would
  // show up in the comparison.
  await make('update', { loginSettingsEnabled: false });
  expect(files.map(read)).toEqual([
    manifest.replace(allowed[0], ''),
    information.replace(allowed[1], ''),
    ...rest,
  ]);
}, 60_000);
