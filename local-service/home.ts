/*
 * Answers the home screen: the dashboard sections a client asks for, and a queue of things that
 * need attention. The queue is gathered from small functions that each check the user's permission
 * and return candidates with a count. queueOf then drops candidates with a count of zero, fills in
 * defaults and separates hidden and snoozed items by the states that the PUT route stores. Nothing
 * else about the queue is stored, so an item disappears by itself once its cause is gone.
 */
import type { PermissionKey } from "@/domain/access/permissions";
import { addDays, tehranDayOf, todayIso } from "@/domain/dates/jalali";
import { isSnoozableAttentionKey } from "@/domain/home/attention-contract";
import type { AttentionItem } from "@/domain/home/attention-item";
import {
  type AttentionQueue,
  type HomePulse,
  IMPROVEMENT_LANE,
  NOW_LANE,
} from "@/domain/home/attention-queue";
import type { DashboardMenu, DashboardStats } from "@/domain/home/dashboard-stats";
import { storeProfileOf } from "./business-profile";
import { waitingEnrichments } from "./catalog/enrichments";
import { catalogOf } from "./catalog/records";
import { type Ctx, type Feature, holds } from "./context";
import { isLow } from "./inventory/stock";
import { filterOrders } from "./orders/filters";
import { ordersOf } from "./orders/records";
import { returnedQuantity } from "./orders/view";
import { bodyOf, ok } from "./reply";
import { customersOf } from "./sample/customers";
import { records } from "./shop";
import { isSmsCreditLow } from "./sms";

const SALES_DAYS = 7;
const RECENT_ORDERS = 5;

/**
 * Formats a number with Persian digits and separators for titles.
 */
const count = (number: number) => number.toLocaleString("fa-IR");

/** The attention items that the shop has snoozed or hidden, by key. */
const itemStatesOf = records(
  "attention-states",
  () => new Map<string, { snoozedUntil?: string | null; hidden?: boolean }>(),
);

/**
 * A candidate for the queue. The count decides whether it is shown and is removed before the
 * answer is sent. A missing severity becomes "info" in queueOf.
 */
type Wanted = Omit<AttentionItem, "snoozable" | "severity"> & { severity?: string; count: number };

function orderWork(c: Ctx): Wanted[] {
  // Without the permission there are no candidates at all, so the counts do not reveal orders to a
  // user who may not see them.
  if (!holds(c, "orders.view")) return [];
  const queue = (query: Record<string, string>) => filterOrders(c.var, ordersOf(c.var), query).length;
  // The attention value serves as filter, as part of the key and as parameter of the action, so
  // the number in the title comes from the same condition that the list is opened with. The title
  // is a function because the count is known only in here.
  const orders = (attention: string, title: (count: string) => string, label: string): Wanted => {
    const waiting = queue({ attention });
    return {
      key: `orders.${attention}`,
      lane: NOW_LANE,
      count: waiting,
      title: title(count(waiting)),
      action: { key: "orders.list", label, params: { attention } },
    };
  };
  const receipts = queue({ hasPendingPaymentReceipt: "true" });
  // Spreading first lets the severity that follows be added to the shared item. The two entries
  // built without one fall back to the default.
  return [
    {
      ...orders("awaiting_acceptance", (number) => `${number} سفارش آنلاین منتظر تأیید است`, "بررسی"),
      severity: "critical",
    },
    {
      key: "orders.receipts_to_review",
      lane: NOW_LANE,
      severity: "warning",
      count: receipts,
      title: `${count(receipts)} رسید پرداخت منتظر بررسی است`,
      detail: "مشتری تا تأیید رسید منتظر می‌ماند",
      action: { key: "orders.list", label: "بررسی", params: { receipt: "pending" } },
    },
    orders("to_ship", (number) => `${number} سفارش آمادهٔ ارسال است`, "ارسال"),
    orders("to_collect", (number) => `${number} سفارش هنوز پرداخت نشده است`, "پیگیری"),
  ];
}

function stockWork(c: Ctx): Wanted[] {
  if (!holds(c, "inventory.view")) return [];
  // Counts products, not variants: one with three variants running low still adds 1. Inactive
  // products are left out.
  const low = catalogOf(c.var).products.filter(
    ({ active, variants }) => active && variants.some(({ stock }) => stock.some(isLow)),
  );
  // The title carries the full count, but the detail names at most the first three products.
  return [
    {
      key: "inventory.low_stock",
      lane: NOW_LANE,
      severity: "warning",
      count: low.length,
      title: `موجودی ${count(low.length)} کالا رو به پایان است`,
      detail: low
        .slice(0, 3)
        .map((product) => product.name)
        .join("، "),
      action: { key: "inventory.low_stock", label: "مشاهده" },
    },
  ];
}

function improvements(c: Ctx): Wanted[] {
  if (!holds(c, "products.edit")) return [];
  const { products } = catalogOf(c.var);
  // The lists overlap on purpose of the checks: a product without description and category counts
  // in both. One variant without a price is enough for the price list, while the image list needs
  // both the picture and the images to be missing. Each property name becomes part of an item key
  // and the action's parameter.
  const lacking = {
    image: products.filter((product) => !product.picture && product.images.length === 0),
    price: products.filter((product) => product.variants.some((variant) => variant.prices.length === 0)),
    description: products.filter((product) => !product.description),
    category: products.filter((product) => product.categoryIds.length === 0),
  };
  // Needs the same property names as lacking, because the titles look them up by name. The cast
  // below hides a missing one from the type checker, and the title would then read "undefined".
  const names = { image: "عکس", price: "قیمت", description: "توضیحات", category: "دسته‌بندی" };
  const enriched = waitingEnrichments(c.var).length;
  return [
    ...Object.entries(lacking).map(([missing, found]) => ({
      key: `catalog.incomplete.${missing}`,
      lane: IMPROVEMENT_LANE,
      count: found.length,
      title: `${count(found.length)} محصول ${names[missing as keyof typeof names]} ندارد`,
      action: { key: "products.incomplete", label: "تکمیل", params: { missing } },
    })),
    {
      key: "catalog.enrichment_ready",
      lane: IMPROVEMENT_LANE,
      count: enriched,
      title: `پیشنهاد تکمیل ${count(enriched)} کالا آماده است`,
      action: { key: "products.enrichments", label: "بررسی" },
    },
  ];
}

function settingsWork(c: Ctx): Wanted[] {
  // These two conditions have nothing to count, so 1 stands for shown and 0 for dropped by
  // queueOf. A missing permission also gives 0.
  const lacksPhone = holds(c, "settings.profile") && !storeProfileOf(c.var).phone;
  const lacksCredit = holds(c, "settings.sms_credit") && isSmsCreditLow(c.var);
  return [
    {
      key: "attention.shop-phone",
      lane: IMPROVEMENT_LANE,
      count: lacksPhone ? 1 : 0,
      title: "شماره تماس فروشگاه ثبت نشده است",
      action: { key: "settings.identity", label: "تکمیل" },
    },
    {
      key: "sms.credit_low",
      lane: IMPROVEMENT_LANE,
      count: lacksCredit ? 1 : 0,
      title: "اعتبار پیامک رو به پایان است",
      action: { key: "settings.sms", label: "شارژ" },
    },
  ];
}

function queueOf(c: Ctx): AttentionQueue {
  const states = itemStatesOf(c.var);
  // Filtering has to come before the mapping, which strips the count. The order of the four
  // sources is the order of the items in the answer.
  const items = [...orderWork(c), ...stockWork(c), ...settingsWork(c), ...improvements(c)]
    .filter((item) => item.count > 0)
    .map(({ count: _, severity = "info", ...item }) => ({
      ...item,
      severity,
      snoozable: isSnoozableAttentionKey(item.key),
    }));
  const isHidden = ({ key }: AttentionItem) => states.get(key)?.hidden === true;
  // A snooze ends by itself when its time has passed, so no step has to clear it.
  const isSnoozed = ({ key }: AttentionItem) => Date.parse(states.get(key)?.snoozedUntil ?? "") > Date.now();
  // A snoozed item that is not hidden appears in neither list, while a hidden one stays in
  // hiddenItems whether or not it is also snoozed. That lets the client offer to bring it back.
  return {
    items: items.filter((item) => !isHidden(item) && !isSnoozed(item)),
    hiddenItems: items.filter(isHidden),
    failedSources: [],
    pulse: pulseOf(c),
  };
}

function pulseOf(c: Ctx): HomePulse | null {
  const sales = ordersOf(c.var).filter((order) => order.status === "COMPLETED");
  // There is no pulse without at least one completed order or without the chat permission. The
  // first suggestion quotes the number of sales and carries a prompt for the assistant.
  if (sales.length === 0 || !holds(c, "chat.use")) return null;
  return {
    generatedAt: `${todayIso()}T00:00:00.000Z`,
    suggestions: [
      {
        id: "invite-back",
        title: "به مشتریانی که یک ماه خرید نکرده‌اند پیام بده",
        evidence: `از ${count(sales.length)} فروش اخیر، بیشترشان به مشتریان همیشگی بوده است.`,
        assistantPrompt: "یک پیام کوتاه برای مشتریانی بنویس که یک ماه است خرید نکرده‌اند.",
      },
      {
        id: "photos",
        title: "برای محصولات بی‌عکس عکس بگذار",
        evidence: "محصولات عکس‌دار در سایت بیشتر دیده می‌شوند.",
        action: { key: "products.incomplete", label: "تکمیل", params: { missing: "image" } },
      },
    ],
  };
}

function revenueOf(c: Ctx): DashboardStats["revenue"] {
  // Drafts, cancelled orders and orders returned in full do not count as sales. One unit still
  // kept is enough: with quantities 2 and 1 and returns of 2 and 0, the order stays in. An order
  // without items drops out, since some is false for an empty list.
  const sold = ordersOf(c.var).filter(
    (order) =>
      !["DRAFT", "CANCELLED"].includes(order.status) &&
      order.items.some(({ id, quantity }) => returnedQuantity(order, id) < quantity),
  );
  // The creation time is turned into a day first, so that it can be compared with the day strings
  // from todayIso and addDays.
  const on = (day: string) => sold.filter((order) => tehranDayOf(order.createdAt) === day);
  const sum = (day: string) => on(day).reduce((total, order) => total + order.total, 0);
  const today = todayIso();
  // Runs from the oldest day to today: index 0 gives an offset of -6 and index 6 gives 0, so the
  // last value of the series equals today's sum.
  const days = Array.from({ length: SALES_DAYS }, (_, index) => addDays(today, index - SALES_DAYS + 1));
  return { today: sum(today), ordersToday: on(today).length, series: days.map(sum) };
}

function recentOrdersOf(c: Ctx): DashboardStats["recentOrders"] {
  // Indexed once by id, so the lookups below need no search through the customers.
  const customers = new Map(customersOf(c.var).map((one) => [one.id, one]));
  // The copy matters, because sort works in place and would otherwise reorder the shop's own
  // orders.
  return [...ordersOf(c.var)]
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt))
    .slice(0, RECENT_ORDERS)
    .map(({ id, status, userId, items, createdAt, total }) => {
      // An order without a user looks up id 0. If no customer is found, the name stays undefined.
      const customer = customers.get(userId ?? 0);
      // Trimming removes the stray space left when the first or last name is empty.
      const name = customer && `${customer.firstName} ${customer.lastName}`.trim();
      return { id, status, customer: name, itemsCount: items.length, createdAt, total };
    });
}

/**
 * Pairs of a permission and the menu it opens. The order here is the order on screen, and one
 * permission may open several menus.
 */
const MENUS: [right: PermissionKey, menu: DashboardMenu][] = [
  [
    "products.view",
    { title: "محصولات", subtitle: "قیمت، عکس و موجودی", icon: "cube-outline", route: "/products" },
  ],
  [
    "customers.view",
    { title: "مشتریان", subtitle: "گروه‌ها و سابقهٔ خرید", icon: "people-outline", route: "/customers" },
  ],
  [
    "products.view",
    { title: "دسته‌بندی‌ها", subtitle: "چیدمان ویترین", icon: "grid-outline", route: "/categories" },
  ],
  [
    "settings.branches",
    { title: "شعبه‌ها", subtitle: "نشانی و ساعت کار", icon: "business-outline", route: "/branches" },
  ],
];

const menusOf = (c: Ctx) => MENUS.filter(([right]) => holds(c, right)).map(([, menu]) => menu);

export const home: Feature = (app) => {
  app.get("/v0/dashboard", (c) => {
    // Without the sections parameter the set is empty, and so no section is filled.
    const isAsked = new Set(c.req.query("sections")?.split(","));
    // A section that was not asked for and one that the user may not see both come out as
    // undefined, so the client cannot tell them apart. Menus need no permission as a whole, since
    // menusOf checks them one by one.
    return ok(c, {
      revenue: isAsked.has("revenue") && holds(c, "dashboard.view") ? revenueOf(c) : undefined,
      recentOrders: isAsked.has("recent-orders") && holds(c, "orders.view") ? recentOrdersOf(c) : undefined,
      menus: isAsked.has("menus") ? menusOf(c) : undefined,
    } satisfies DashboardStats);
  });

  app.get("/v0/dashboard/attention", (c) => ok(c, queueOf(c)));

  app.put("/v0/dashboard/attention/:key/state", async (c) => {
    const states = itemStatesOf(c.var);
    const key = c.req.param("key");
    // Merges into the stored state, so fields that the body leaves out survive: snoozing an item
    // that is hidden keeps it hidden.
    states.set(key, { ...states.get(key), ...(await bodyOf(c)) });
    return ok(c, null);
  });
};
