// What differs from build to build; everything else stands in app.json.
const { APP_VARIANT, UPDATE_CHANNEL, EAS_PROJECT_ID } = process.env;

module.exports = ({ config }) => ({
  ...config,
  updates: { ...config.updates, requestHeaders: { "expo-channel-name": UPDATE_CHANNEL || "production" } },
  extra: { ...config.extra, appVariant: APP_VARIANT, eas: { projectId: EAS_PROJECT_ID } },
});
