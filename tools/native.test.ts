// The native projects can't be compiled on every machine: this holds what can be told from their files.
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { existsSync, globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { test } from 'node:test';

const ANDROID = 'android/app/src/main';
const IOS = 'ios/App/App';
/** Written anew by each sync, and not kept. */
const GENERATED =
  /\/public\/|capacitor\.(config|plugins)\.json$|capacitor\.(build|settings)\.gradle$|\/config\.xml$|capacitor-cordova-/;

/**
 * Paths are relative to the working directory, so the tests must run from the root of the
 * repository.
 */
const read = (path: string): string => readFileSync(path, 'utf8');
const { version, dependencies } = JSON.parse(read('package.json')) as {
  version: string;
  dependencies: Record<string, string>;
};

/** The elements of an XML file with one name: attributes and content of each. */
const elements = (xml: string, name: string): string[] =>
  [...xml.matchAll(new RegExp(`<${name}\\b(?:[^>]*/>|[\\s\\S]*?</${name}>)`, 'g'))].map(([element]) => element);

/** The text that follows a key of a property list. */
const valueOf = (plist: string, key: string): string =>
  new RegExp(`<key>${key.replaceAll('.', '\\.')}</key>\\s*(<array>[\\s\\S]*?</array>|<string>[^<]*</string>)`)
    .exec(plist)?.[1]
    ?.replace(/<[^>]*>|\s+/g, ' ')
    .trim() ?? '';

test('the sync passes, knows every plugin and leaves the projects as they are kept', () => {
  const files = globSync('{android,ios}/**/*.*').filter((path) => !GENERATED.test(path) && statSync(path).isFile());
  // Contents are kept as raw bytes, taken before the sync runs, so that binary files too can be
  // compared and put back exactly.
  const kept = new Map(files.map((path) => [path, readFileSync(path)]));
  const { status, stdout, stderr } = spawnSync('npx cap sync', { encoding: 'utf8', shell: true });
  assert.equal(status, 0, stdout + stderr);
  const changed = [...kept].filter(([path, content]) => !readFileSync(path).equals(content));
  // The old contents are restored before the assertion, so a failing test doesn't leave these
  // files altered, and a second run fails in the same way.
  for (const [path, content] of changed) writeFileSync(path, content);
  assert.deepEqual(
    changed.map(([path]) => path),
    [],
    'Run "npx cap sync" and commit what it changes.',
  );
  const plugins = Object.keys(dependencies).filter((name) => /^@cap[^/]*\/(?!(android|ios|core)$)/.test(name));
  const missing = (list: string) => plugins.filter((plugin) => !read(list).includes(`node_modules/${plugin}`));
  assert.deepEqual(missing('ios/App/CapApp-SPM/Package.swift'), []);
  // Without this file the Android settings are expected to lack the push plugin, and exactly that
  // one; with it, none may be missing.
  const hasPushService = existsSync('android/app/google-services.json');
  assert.deepEqual(
    missing('android/capacitor.settings.gradle'),
    hasPushService ? [] : ['@capacitor/push-notifications'],
  );
});

test('only the mailed link for a new password opens the app', () => {
  const links = elements(read(`${ANDROID}/AndroidManifest.xml`), 'intent-filter').filter((f) => f.includes('"https"'));
  assert.equal(links.length, 1);
  assert.match(links[0]!, /android:autoVerify="true"/);
  // Collects each android attribute of the filter's data elements in the order of the manifest.
  // The exact comparison below therefore also fails on an additional host, path or scheme, which
  // would let further links open the app.
  const attributes = [
    ...elements(links[0]!, 'data')
      .join()
      .matchAll(/android:(\w+)="([^"]*)"/g),
  ];
  // `${serverHost}` stands in plain quotes, so it is compared as literal text: the manifest must
  // hold the placeholder, not a host.
  assert.deepEqual(
    attributes.map(([, name, value]) => [name, value]),
    [
      ['host', '${serverHost}'],
      ['path', '/web/reset_password'],
      ['scheme', 'https'],
    ],
  );
  const rights = read(`${IOS}/App.entitlements`);
  assert.equal(valueOf(rights, 'com.apple.developer.associated-domains'), 'applinks:$(VELQUIN_SERVER_HOST)');
});

test('the phone may ask for what the app uses, and says why in three languages', () => {
  const permissions = elements(read(`${ANDROID}/AndroidManifest.xml`), 'uses-permission').join();
  // Takes the capitals just before a closing quote, so "android.permission.CAMERA" gives CAMERA.
  // Order counts, and one permission more or less fails.
  assert.deepEqual(permissions.match(/[A-Z_]+(?=")/g), ['INTERNET', 'POST_NOTIFICATIONS', 'CAMERA']);
  const plist = read(`${IOS}/Info.plist`);
  const { strings } = JSON.parse(read(`${IOS}/InfoPlist.xcstrings`)) as {
    strings: Record<string, { localizations: Record<string, { stringUnit: { value: string } }> }>;
  };
  const asked = [...plist.matchAll(/<key>(NS\w+UsageDescription)<\/key>/g)].map(([, key]) => key!);
  // The usage keys must stand in the same order in both files, as arrays are compared by position.
  assert.deepEqual(asked, Object.keys(strings));
  for (const key of asked) {
    const texts = strings[key]!.localizations;
    assert.deepEqual(Object.keys(texts), ['en', 'es', 'zh-Hant']);
    // The text in the property list itself must equal the Spanish translation. `valueOf` turns
    // each run of white space into one space, so the translation must not contain line breaks or
    // double spaces.
    assert.equal(valueOf(plist, key), texts['es']!.stringUnit.value);
  }
});

test('what the app keeps stays on the phone, and no other site hears of a start', () => {
  const rules = read(`${ANDROID}/res/xml/data_extraction_rules.xml`);
  for (const way of ['cloud-backup', 'device-transfer']) {
    // The lookbehind keeps only the domain names: `domain="root"` gives root. Each of the two ways
    // needs its own full list, and the name of the way is the message on failure.
    const excluded = elements(rules, way)[0]!.match(/(?<=domain=")\w+/g);
    assert.deepEqual(excluded, ['root', 'file', 'database', 'sharedpref', 'external'], way);
  }
  // From there the phone's viewer is handed its files.
  assert.match(read(`${ANDROID}/res/xml/file_paths.xml`), /<cache-path [^>]*path="\."/);
  const plist = read(`${IOS}/Info.plist`);
  for (const key of ['FacebookAutoLogAppEventsEnabled', 'FacebookAdvertiserIDCollectionEnabled']) {
    assert.match(plist, new RegExp(`<key>${key}</key>\\s*<false/>`));
  }
});

test('push notices and the other accounts have their way in', () => {
  const rights = read(`${IOS}/App.entitlements`);
  // `valueOf` gives an empty string for a key that is missing, which is falsy and fails here.
  assert.ok(valueOf(rights, 'aps-environment') && valueOf(rights, 'com.apple.developer.applesignin'));
  assert.match(read(`${IOS}/AppDelegate.swift`), /capacitorDidRegisterForRemoteNotifications/);
  // `valueOf` replaces each tag with a space, so an array of two strings becomes one line with
  // several spaces between its entries; hence ` +`. The entry that starts with "fb" has to come
  // first.
  assert.match(valueOf(read(`${IOS}/Info.plist`), 'CFBundleURLSchemes'), /^fb\S+ +com\.googleusercontent\.apps\.\S+$/);
  assert.match(read(`${ANDROID}/AndroidManifest.xml`), /android:scheme="fb\$\{facebookApp\}"/);
  const project = read('ios/App/App.xcodeproj/project.pbxproj');
  for (const file of ['App.entitlements', 'InfoPlist.xcstrings in Resources', 'PrivacyInfo.xcprivacy in Resources']) {
    assert.ok(project.includes(file), file);
  }
});

test('the projects carry the version of the app, and run where its plugins do', () => {
  // With the `m` flag, `^` and `$` hold the pattern to one whole line, so a longer version that
  // merely begins alike doesn't pass.
  assert.match(read('ios/velquin.xcconfig'), new RegExp(`^MARKETING_VERSION = ${version}$`, 'm'));
  // If the setting isn't found this is NaN, and every comparison with it is false, so the test
  // fails at the first plugin rather than passing unnoticed.
  const own = Number(/minSdkVersion = (\d+)/.exec(read('android/variables.gradle'))?.[1]);
  for (const gradle of globSync('node_modules/@cap*/*/android/build.gradle')) {
    // Reads the number after the colon, the plugin's fallback: a line that ends in `: 23` gives
    // 23. A build file without such a line counts as 0 and passes.
    const needed = Number(/minSdkVersion .*: (\d+)/.exec(read(gradle))?.[1] ?? 0);
    assert.ok(own >= needed, `${gradle} needs ${needed}`);
  }
});
