import Constants from "expo-constants";

export const APP_VERSION = Constants.expoConfig?.version?.trim() ?? "";

const { versionCode } = Constants.expoConfig?.android ?? {};
export const APP_BUILD_NUMBER = versionCode === undefined ? "" : String(versionCode);
