// The settings that differ between builds. All others are in app.json.
const { copyFileSync } = require("node:fs");
const { dirname, join } = require("node:path");

const {
  APP_VARIANT,
  BUILD_NUMBER,
  UPDATE_CHANNEL,
  UPDATE_CERTIFICATE,
  EAS_PROJECT_ID,
  GOOGLE_SERVICES_JSON,
  EXPO_PUBLIC_API_URL = "",
} = process.env;

if (APP_VARIANT && !["development", "preview", "production"].includes(APP_VARIANT)) {
  throw new Error(`APP_VARIANT is "${APP_VARIANT}": it must be development, preview or production.`);
}
if (APP_VARIANT === "production" && !EXPO_PUBLIC_API_URL.startsWith("https://")) {
  throw new Error("A release needs EXPO_PUBLIC_API_URL, the https address of the service.");
}
if (APP_VARIANT && !/^https?:\/\//.test(EXPO_PUBLIC_API_URL)) {
  throw new Error("A phone needs EXPO_PUBLIC_API_URL, the address of the service, with http:// or https://.");
}
if (BUILD_NUMBER && !/^[1-9]\d*$/.test(BUILD_NUMBER)) {
  throw new Error(`BUILD_NUMBER is "${BUILD_NUMBER}": it must be a whole number, such as 2.`);
}

// Development and preview builds may use a service without https, such as the local one.
const isForDevelopment = Boolean(APP_VARIANT) && APP_VARIANT !== "production";
const buildProperties = {
  android: { usesCleartextTraffic: isForDevelopment },
  // Without scenes, an iPhone app that was built with Xcode 27 crashes at launch. Expo 58 always uses them.
  ios: { enableSceneSupport: true },
};

const updates = {
  url: EAS_PROJECT_ID && `https://u.expo.dev/${EAS_PROJECT_ID}`,
  requestHeaders: { "expo-channel-name": UPDATE_CHANNEL || "production" },
  // With a certificate, the app only runs over-the-air updates that were signed with its private key.
  ...(UPDATE_CERTIFICATE && {
    codeSigningCertificate: UPDATE_CERTIFICATE,
    codeSigningMetadata: { keyid: "main", alg: "rsa-v1_5-sha256" },
  }),
};

/** Without this, Android would restart the activity, and with it the app, when a hand scanner connects or wakes up. */
const stayForHandScanners = (config) => {
  const { AndroidConfig, withAndroidManifest } = require("expo/config-plugins");
  return withAndroidManifest(config, (edited) => {
    const { $: attributes } = AndroidConfig.Manifest.getMainActivityOrThrow(edited.modResults);
    const handled = attributes["android:configChanges"].split("|");
    attributes["android:configChanges"] = [...new Set([...handled, "navigation"])].join("|");
    return edited;
  });
};

/** Gives the app its own HTTP client on Android, which must be set up before React Native creates one. */
const useOwnHttpClient = (config) => {
  const { withMainApplication } = require("expo/config-plugins");
  return withMainApplication(config, (edited) => {
    const application = edited.modResults;
    copyFileSync(join(__dirname, "native/HttpClient.kt"), join(dirname(application.path), "HttpClient.kt"));
    application.contents = application.contents.replace(
      /(setUpHttpClient\(\)\s+)?loadReactNative\(this\)/,
      "setUpHttpClient()\n    loadReactNative(this)",
    );
    return edited;
  });
};

/**
 * Makes Android 15 and later break lines where React Native has measured them to break. Otherwise a text whose letters
 * are drawn wider than their advance width, such as "آقای رضایی", loses its last word.
 * React Native 0.88.2 fixes texts, but not text fields with several lines.
 */
const breakLinesAsMeasured = (config) => {
  const { AndroidConfig, withAndroidStyles } = require("expo/config-plugins");
  const set = (xml, parent, name, value, targetApi) =>
    AndroidConfig.Styles.assignStylesValue(xml, { add: true, parent, name, value, targetApi });
  return withAndroidStyles(config, (edited) => {
    const theme = AndroidConfig.Styles.getAppThemeGroup();
    const text = { name: "AppText", parent: "Widget.AppCompat.TextView" };
    const styles = edited.modResults;
    set(styles, text, "android:useBoundsForWidth", "false", "35");
    set(styles, theme, "android:textViewStyle", "@style/AppText");
    // For text fields with several lines, which have a style of their own.
    set(styles, theme, "android:useBoundsForWidth", "false", "35");
    return edited;
  });
};

/**
 * Leaves the end of the splash screen to Android 12 and 13. Otherwise it covers the running app if the user left it or
 * locked the phone while it started. Expo 58 fixes it.
 */
const endSplashScreen = (config) => {
  const { withMainActivity } = require("expo/config-plugins");
  return withMainActivity(config, (edited) => {
    const activity = edited.modResults;
    activity.contents = activity.contents.replace(
      /super\.onCreate\(null\)(\s+if .*clearOnExitAnimationListener\(\))?/,
      "super.onCreate(null)\n    if (Build.VERSION.SDK_INT in 31..33) splashScreen.clearOnExitAnimationListener()",
    );
    return edited;
  });
};

module.exports = ({ config }) => ({
  ...config,
  plugins: [
    ...config.plugins,
    ["expo-build-properties", buildProperties],
    stayForHandScanners,
    useOwnHttpClient,
    breakLinesAsMeasured,
    endSplashScreen,
  ],
  // App stores tell builds apart by this number, and so does the app when it checks whether it is outdated.
  android: {
    ...config.android,
    versionCode: Number(BUILD_NUMBER || 1),
    googleServicesFile: GOOGLE_SERVICES_JSON,
  },
  ios: { ...config.ios, buildNumber: BUILD_NUMBER || "1" },
  updates,
  // An over-the-air update only reaches builds with the same native code. `fingerprint.config.js` defines what that is.
  runtimeVersion: { policy: "fingerprint" },
  extra: { ...config.extra, appVariant: APP_VARIANT, eas: { projectId: EAS_PROJECT_ID } },
});
