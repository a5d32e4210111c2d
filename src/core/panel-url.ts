/** The URL of the web panel; empty if the build has none configured. */
export const PANEL_BASE_URL = (process.env.EXPO_PUBLIC_PANEL_URL ?? "").replace(/\/$/, "");

/** Returns the full URL of a page in the web panel. An absolute URL is returned unchanged. */
export function panelUrl(href: string): string {
  if (/^https?:\/\//i.test(href)) return href;
  return `${PANEL_BASE_URL}${href.startsWith("/") ? "" : "/"}${href}`;
}
