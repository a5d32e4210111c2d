// What differs from build to build; everything else stands in app.json.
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

// Builds for development may talk to a service without a certificate, such as the local one.
const isForDevelopment = Boolean(APP_VARIANT) && APP_VARIANT !== "production";
const buildProperties = { android: { usesCleartextTraffic: isForDevelopment } };

const updates = {
  url: EAS_PROJECT_ID && `https://u.expo.dev/${EAS_PROJECT_ID}`,
  requestHeaders: { "expo-channel-name": UPDATE_CHANNEL || "production" },
  // With it the app runs only updates that the holder of the key has signed.
  ...(UPDATE_CERTIFICATE && {
    codeSigningCertificate: UPDATE_CERTIFICATE,
    codeSigningMetadata: { keyid: "main", alg: "rsa-v1_5-sha256" },
  }),
};

/** Otherwise Android closes the page and starts the app anew whenever a hand scanner connects or wakes up. */
const stayForHandScanners = (config) => {
  const { AndroidConfig, withAndroidManifest } = require("expo/config-plugins");
  return withAndroidManifest(config, (edited) => {
    const { $: attributes } = AndroidConfig.Manifest.getMainActivityOrThrow(edited.modResults);
    const handled = attributes["android:configChanges"].split("|");
    attributes["android:configChanges"] = [...new Set([...handled, "navigation"])].join("|");
    return edited;
  });
};

/** Requests on Android go through a client of the app's own, which must stand before React Native makes one. */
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

module.exports = ({ config }) => ({
  ...config,
  plugins: [
    ...config.plugins,
    ["expo-build-properties", buildProperties],
    stayForHandScanners,
    useOwnHttpClient,
  ],
  // Stores and the app's own check of its age tell builds apart by this number.
  android: {
    ...config.android,
    versionCode: Number(BUILD_NUMBER || 1),
    googleServicesFile: GOOGLE_SERVICES_JSON,
  },
  ios: { ...config.ios, buildNumber: BUILD_NUMBER || "1" },
  updates,
  // An update reaches the builds with the same native half; `fingerprint.config.js` says what belongs to it.
  runtimeVersion: { policy: "fingerprint" },
  extra: { ...config.extra, appVariant: APP_VARIANT, eas: { projectId: EAS_PROJECT_ID } },
});
