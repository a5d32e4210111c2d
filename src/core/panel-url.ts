/** Where the web panel stands; empty in a build that knows none. */
export const PANEL_BASE_URL = (process.env.EXPO_PUBLIC_PANEL_URL ?? "").replace(/\/$/, "");

/** The address of a panel page; an address of its own stays as it is. */
export function panelUrl(href: string): string {
  if (/^https?:\/\//i.test(href)) return href;
  return `${PANEL_BASE_URL}${href.startsWith("/") ? "" : "/"}${href}`;
}
