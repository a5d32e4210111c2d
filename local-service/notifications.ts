/*
 * Serves a shop's in-app notifications and the settings for which events cause them. Sample
 * notifications are generated newest first, and reading one only stamps its time. The unread count
 * is derived from those stamps on each request, so there is no separate counter to keep in step.
 */
import type { NotificationItem } from "@/domain/notifications/records";
import { type Ctx, can, type Feature } from "./context";
import { bodyOf, notFound, ok } from "./reply";
import { onlineOrdersOf } from "./sample/online-orders";
import { records } from "./shop";

const PAGE = 30;
const MINUTE = 60_000;
/**
 * Counted in minutes, unlike `MINUTE`, which is in milliseconds. The ages below are in minutes and
 * are converted once.
 */
const DAY = 24 * 60;

type Event = { key: string; entityType: string; title: string; description: string };
const EVENTS: Event[] = [
  { key: "order.created", entityType: "order", title: "سفارش جدید", description: "هر سفارشی که ثبت می‌شود" },
  {
    key: "stock.low",
    entityType: "inventory",
    title: "کمبود موجودی",
    description: "کالایی که به حد کمبود می‌رسد",
  },
  {
    key: "studio.done",
    entityType: "studio_run",
    title: "استودیو",
    description: "عکس‌هایی که آماده شده‌اند",
  },
];

export const notificationsOf = records("notifications", (place): NotificationItem[] => {
  const [first, second] = onlineOrdersOf(place);
  // The first two samples link to real online orders, so with fewer than two orders the list stays
  // empty.
  if (!first || !second) return [];
  const samples: [minutes: number, Omit<NotificationItem, "id" | "createdAt" | "readAt">][] = [
    [
      4,
      {
        title: "سفارش آنلاین جدید",
        body: "یک سفارش تازه منتظر تأیید شماست.",
        deepLink: `/sales/online-orders/${first.id}`,
        entityType: "order",
      },
    ],
    [
      52,
      {
        title: "رسید کارت‌به‌کارت رسید",
        body: "مشتری رسید پرداختش را فرستاده است. تا آن را تأیید نکنید، سفارش آماده نمی‌شود و مشتری منتظر می‌ماند.",
        deepLink: `/sales/online-orders/${second.id}`,
        entityType: "order",
      },
    ],
    [
      DAY + 30,
      {
        title: "موجودی چند کالا رو به پایان است",
        body: "پیش از آخر هفته سفارش بدهید.",
        deepLink: "/inventory/reorder",
        entityType: "inventory",
      },
    ],
    [
      DAY + 200,
      {
        title: "پاسخ پشتیبانی پارمل",
        body: "درگاه پرداخت شما دوباره فعال شد.",
        deepLink: "/tickets/9",
        entityType: "ticket",
      },
    ],
  ];
  // Daily reports from 3 to 38 days ago. With the four samples they make 40 notifications, more
  // than one default page.
  const older = Array.from({ length: 36 }, (_, index): (typeof samples)[number] => [
    (3 + index) * DAY,
    {
      title: "گزارش روزانهٔ فروش",
      body: "خلاصهٔ فروش دیروز آماده است.",
      deepLink: null,
      entityType: undefined,
    },
  ]);
  return [...samples, ...older].map(([minutes, notification], index) => {
    const createdAt = new Date(Date.now() - minutes * MINUTE).toISOString();
    // Ids count down from 900 to 861 in list order. The first three are unread, and the others
    // count as read at the moment they were created.
    return { ...notification, id: 900 - index, createdAt, readAt: index < 3 ? null : createdAt };
  });
});

/**
 * Each shop gets its own copies of the events, so changing its settings leaves `EVENTS` untouched.
 * Push starts switched off for low stock.
 */
const settingsOf = records("notification-settings", () =>
  EVENTS.map((event) => ({ ...event, inApp: true, push: event.key !== "stock.low" })),
);

const unreadOf = (c: Ctx) => notificationsOf(c.var).filter((one) => !one.readAt);
const read = (one: NotificationItem) => {
  // Keeps the first reading time when a notification is read again.
  one.readAt ??= new Date().toISOString();
};

export const notifications: Feature = (app) => {
  app.get("/v0/notifications", (c) => {
    const { cursor, limit, unreadOnly } = c.req.query();
    const found = unreadOnly === "true" ? unreadOf(c) : notificationsOf(c.var);
    // The cursor is a position in the filtered list. With 40 notifications and the default size,
    // the first page returns 30 as the next cursor, and the second returns null.
    const start = Number(cursor) || 0;
    const end = start + (Number(limit) || PAGE);
    // The unread count covers the whole list, whatever page or filter was asked for.
    return ok(c, {
      items: found.slice(start, end),
      nextCursor: end < found.length ? end : null,
      unreadCount: unreadOf(c).length,
    });
  });

  app.get("/v0/notifications/unread-count", (c) => ok(c, { unreadCount: unreadOf(c).length }));

  app.post("/v0/notifications/read-all", (c) => {
    for (const one of notificationsOf(c.var)) read(one);
    return ok(c, null);
  });

  app.post("/v0/notifications/:id/read", (c) => {
    const found = notificationsOf(c.var).find((one) => one.id === Number(c.req.param("id")));
    if (!found) return notFound(c, "اعلان");
    read(found);
    return ok(c, null);
  });

  app.get("/v0/notifications/settings", can("settings.notifications"), (c) =>
    ok(c, { events: settingsOf(c.var) }),
  );

  app.put("/v0/notifications/settings", can("settings.notifications"), async (c) => {
    const changes = ((await bodyOf(c)).events ?? {}) as Record<string, { inApp?: boolean; push?: boolean }>;
    // An event missing from the request stays as it is, because `Object.assign` skips undefined.
    // Sending only one of the two switches leaves the other unchanged.
    for (const event of settingsOf(c.var)) Object.assign(event, changes[event.key]);
    return ok(c, null);
  });
};
