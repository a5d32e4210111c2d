/** `react-native-webview` does not work in browsers. */
export const OptionalWebView = null;
