const NOTIFICATIONS = "/notifications";

/** Pages of the web panel, which deep links are written for, and the screens that show the same things here. */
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

/** The screen that a notification leads to; the list of notifications when there is none that this user may open. */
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
