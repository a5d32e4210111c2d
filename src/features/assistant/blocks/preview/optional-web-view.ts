import { TurboModuleRegistry } from "react-native";

type WebViewComponent = typeof import("react-native-webview").WebView;

function loadWebView(): WebViewComponent | null {
  // Without its native module, the package would still load, and throw only when a view is rendered.
  if (!TurboModuleRegistry.get("RNCWebViewModule")) return null;
  try {
    return require("react-native-webview").WebView;
  } catch {
    return null;
  }
}

/** The `WebView` component, or null if this build does not include its native module. */
export const OptionalWebView = loadWebView();
