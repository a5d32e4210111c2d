/** A page in a browser has no web view of its own. */
export const OptionalWebView = null;
