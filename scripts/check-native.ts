/**
 * Generates both native projects as a release does, and checks their permissions and settings. The permissions are
 * listed here, so that updating a package cannot add one unnoticed.
 */
import { execFileSync, spawnSync } from "node:child_process";
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

const PERMISSIONS = [
  "ACCESS_NETWORK_STATE",
  "CAMERA",
  "CHANGE_NETWORK_STATE",
  "INTERNET",
  "MODIFY_AUDIO_SETTINGS",
  "POST_NOTIFICATIONS",
  // Like WRITE_EXTERNAL_STORAGE, only requested up to Android 12, for saving pictures.
  "READ_EXTERNAL_STORAGE",
  "RECEIVE_BOOT_COMPLETED",
  "RECORD_AUDIO",
  "VIBRATE",
  "WRITE_EXTERNAL_STORAGE",
];
const QUESTIONS_OF_IPHONES = ["Camera", "LocalNetwork", "Microphone", "PhotoLibrary", "PhotoLibraryAdd"];

const release = {
  APP_VARIANT: "production",
  EXPO_PUBLIC_API_URL: "https://parmel.example",
  BUILD_NUMBER: "7",
  EAS_PROJECT_ID: "a-project",
  GOOGLE_SERVICES_JSON: "./google-services.json",
  UPDATE_CERTIFICATE: "./certificate.pem",
};

const faults: string[] = [];
function expect(what: string, found: unknown, wanted: unknown = true) {
  const [is, should] = [found, wanted].map((value) => JSON.stringify(value));
  if (is !== should) faults.push(`${what}: ${is} instead of ${should}`);
}

/** Returns the error output of `app.config.js` with these settings, or "" if it accepts them. */
function refusal(settings: Record<string, string>) {
  const env = { ...process.env, APP_VARIANT: "", EXPO_PUBLIC_API_URL: "", ...settings };
  return spawnSync("node", ["-e", "require('./app.config.js')"], { env, encoding: "utf8" }).stderr;
}
const refused = [
  [{ EXPO_PUBLIC_API_URL: "" }, "the https address of the service"],
  [{ EXPO_PUBLIC_API_URL: "http://parmel.example" }, "the https address of the service"],
  [{ APP_VARIANT: "preview", EXPO_PUBLIC_API_URL: "" }, "the address of the service"],
  [{ APP_VARIANT: "prod" }, 'APP_VARIANT is "prod"'],
  [{ BUILD_NUMBER: "v2" }, 'BUILD_NUMBER is "v2"'],
] as const;
for (const [settings, reason] of refused) {
  const sentence = refusal({ ...release, ...settings });
  expect(`A release with ${JSON.stringify(settings)} is refused`, sentence.includes(reason));
}
expect("Without APP_VARIANT nothing is refused", refusal({}), "");

const project = mkdtempSync(join(tmpdir(), "parmel-native-"));
const read = (path: string) => {
  const file = join(project, path);
  return existsSync(file) ? readFileSync(file, "utf8") : "";
};
try {
  const settings = ["package.json", "app.json", "app.config.js", "fingerprint.config.js", "tsconfig.json"];
  for (const name of [...settings, "assets", "native"])
    cpSync(name, join(project, name), { recursive: true });
  symlinkSync(join(process.cwd(), "node_modules"), join(project, "node_modules"));
  writeFileSync(join(project, "google-services.json"), "{}");
  writeFileSync(join(project, "certificate.pem"), "a certificate");
  expect(
    "An update that is sent without the release's settings fits it",
    nativeHalf({}),
    nativeHalf(release),
  );
  execFileSync("npx", ["expo", "prebuild", "--platform", "all", "--no-install"], {
    cwd: project,
    env: { ...process.env, ...release },
    stdio: "pipe",
  });
  readAndroid();
  readIphone();
} finally {
  rmSync(project, { recursive: true });
}

/** Returns the runtime version of the Android app. A build only accepts over-the-air updates with the same version. */
function nativeHalf(settings: Record<string, string>) {
  const options = { cwd: project, env: { ...process.env, ...settings }, encoding: "utf8" } as const;
  const reply = execFileSync(
    "npx",
    ["expo-updates", "runtimeversion:resolve", "--platform", "android"],
    options,
  );
  return JSON.parse(reply).runtimeVersion;
}

function readAndroid() {
  const main = "android/app/src/main";
  const manifest = read(`${main}/AndroidManifest.xml`);
  const gradle = read("android/app/build.gradle");
  // Packages have their own manifests, which the build merges into the app's.
  const packages = Object.keys(JSON.parse(read("package.json")).dependencies);
  const manifests = packages.map((name) => read(`node_modules/${name}/android/src/main/AndroidManifest.xml`));
  const asked = [manifest, ...manifests].flatMap((text) => [
    ...text.matchAll(/<uses-permission[^>]*"android\.permission\.(\w+)"[^>]*>/g),
  ]);
  const blocked = asked.filter(([tag]) => tag.includes('tools:node="remove"')).map(([, name]) => name);
  const left = new Set(asked.map(([, name]) => name).filter((name) => !blocked.includes(name)));
  expect("Android's permissions", [...left].sort(), PERMISSIONS);

  expect("Android's build number", /versionCode (\d+)/.exec(gradle)?.[1], release.BUILD_NUMBER);
  expect("Android's push credentials are applied", gradle.includes("com.google.gms.google-services"));
  expect("Android's push credentials", read("android/app/google-services.json"), "{}");
  expect("Android checks who signed an update", manifest.includes("a certificate"));
  expect(
    "Android keeps the page when a hand scanner connects",
    /configChanges="keyboard\|keyboardHidden\|[^"]*\|navigation\b/.test(manifest),
  );
  expect("Android forbids unencrypted traffic", manifest.includes('usesCleartextTraffic="false"'));
  const application = read(`${main}/java/app/parmel/MainApplication.kt`);
  expect(
    "Android sets up its HTTP client before React Native makes one",
    /setUpHttpClient\(\)\s+loadReactNative\(this\)/.test(application),
  );
  expect(
    "Android's HTTP client is there",
    read(`${main}/java/app/parmel/HttpClient.kt`).includes("fun setUpHttpClient()"),
  );
  const strings = read(`${main}/res/values/strings.xml`);
  expect("Android mirrors nothing", /ExpoLocalization_supportsRTL"[^>]*>false</.test(strings));
  const styles = read(`${main}/res/values/styles.xml`);
  expect(
    "Android's texts and text fields break lines as measured",
    styles.match(/"android:(textViewStyle">@style\/AppText|useBoundsForWidth"[^>]*>false)</g)?.length,
    3,
  );
  const activity = read(`${main}/java/app/parmel/MainActivity.kt`);
  expect(
    "Android 12 and 13 end the splash screen themselves",
    /super\.onCreate\(null\)\s+if \(.* in 31\.\.33\) splashScreen\.clearOnExit/.test(activity),
  );
}

function readIphone() {
  const info = read("ios/Parmel/Info.plist");
  const textOf = (key: string) =>
    new RegExp(`<key>${key}</key>\\s*<(?:string>)?([^<]*?)(?:/>|<)`).exec(info)?.[1];
  const questions = [...info.matchAll(/<key>NS(\w+)UsageDescription<\/key>\s*<string>(.*)<\/string>/g)];
  expect("An iPhone's questions", questions.map(([, name]) => name).sort(), QUESTIONS_OF_IPHONES);
  const foreign = questions.filter(([, , text]) => !/^[\u0600-\u06ff\u200c .،]+$/.test(text));
  expect(
    "An iPhone's questions that are not in Persian",
    foreign.map(([, name]) => name),
    [],
  );
  expect("An iPhone's build number", textOf("CFBundleVersion"), release.BUILD_NUMBER);
  expect(
    "An iPhone's pages set the colour of the status bar",
    textOf("UIViewControllerBasedStatusBarAppearance"),
    "true",
  );
  expect(
    "An iPhone starts the app in a scene",
    info.includes("<string>EXExpoAppSceneDelegate</string>") &&
      read("ios/Parmel/AppDelegate.swift").includes("ExpoReactNativeFactoryProvider"),
  );
  expect("An iPhone mirrors nothing", textOf("ExpoLocalization_supportsRTL"), "false");
  expect(
    "An iPhone checks who signed an update",
    read("ios/Parmel/Supporting/Expo.plist").includes("a certificate"),
  );
}

for (const fault of faults) console.error(fault);
if (faults.length > 0) process.exit(1);
console.log("The native projects hold.");
