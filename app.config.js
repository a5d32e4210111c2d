// What differs from build to build; everything else stands in app.json.
const { APP_VARIANT, UPDATE_CHANNEL, EAS_PROJECT_ID } = process.env;

// Builds for development may talk to a service without a certificate, such as the local one.
const isForDevelopment = Boolean(APP_VARIANT) && APP_VARIANT !== "production";
const buildProperties = { android: { usesCleartextTraffic: isForDevelopment } };

const updates = {
  url: EAS_PROJECT_ID && `https://u.expo.dev/${EAS_PROJECT_ID}`,
  requestHeaders: { "expo-channel-name": UPDATE_CHANNEL || "production" },
};

module.exports = ({ config }) => ({
  ...config,
  plugins: [...config.plugins, ["expo-build-properties", buildProperties]],
  updates,
  // An update reaches the builds of its own version: whoever changes native code raises the version.
  runtimeVersion: { policy: "appVersion" },
  extra: { ...config.extra, appVariant: APP_VARIANT, eas: { projectId: EAS_PROJECT_ID } },
});
