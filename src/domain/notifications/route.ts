const NOTIFICATIONS = "/notifications";

/** Pages of the web panel that notifications link to, each with the corresponding screen of the app. */
const SCREENS: [page: RegExp, screen: (id: string) => string][] = [
  [/^\/orders\/([0-9]+)$/, (id) => `/orders/${id}`],
  [/^\/sales\/online-orders\/([0-9a-f-]{36})$/i, (id) => `/orders/online/${id.toLowerCase()}`],
  [/^\/sales\/online-orders$/, () => "/orders/online"],
  [/^\/products\/([0-9]+)$/, (id) => `/product/${id}`],
  [/^\/studio\/runs\/([0-9]+)$/, (id) => `/studio/run/${id}`],
  [/^\/studio\/batches\/([0-9]+)$/, (id) => `/studio/batch/${id}`],
  [/^\/conversations\/([0-9]+)$/, (id) => `/conversations/${id}`],
  [/^\/inventory\/(?:expiry|reorder)$/, () => "/inventory/low-stock"],
];

/**
 * Returns the route of the screen that a notification opens. If the app has no such screen, or if the user may not open
 * it, returns the route of the notification list.
 */
export function notificationRoute(
  deepLink: string | null | undefined,
  canOpenHref: (href: string) => boolean,
): string {
  for (const [page, screen] of SCREENS) {
    const match = page.exec(deepLink ?? "");
    if (!match) continue;
    const route = screen(match[1] ?? "");
    return canOpenHref(route) ? route : NOTIFICATIONS;
  }
  return NOTIFICATIONS;
}
