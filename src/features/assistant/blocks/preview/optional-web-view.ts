import { TurboModuleRegistry } from "react-native";

type WebViewComponent = typeof import("react-native-webview").WebView;

function loadWebView(): WebViewComponent | null {
  // Loading the package in a build without its native part would throw later, when a view is drawn.
  if (!TurboModuleRegistry.get("RNCWebViewModule")) return null;
  try {
    return require("react-native-webview").WebView;
  } catch {
    return null;
  }
}

/** The web view inside the app, where this build has one. */
export const OptionalWebView = loadWebView();
