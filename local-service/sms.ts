/*
 * Keeps the SMS switches, credit balance, purchases, ledger and sample sends of each business in
 * one record, and serves them over the settings and purchase routes. Buying credit takes two
 * calls. Checkout creates a pending purchase and leaves the balance alone; reconcile then turns it
 * into credit and writes the ledger entry.
 */
import { randomUUID } from "node:crypto";
import { SMS_EVENTS, type SmsEventKey } from "@/domain/sms/sms-events";
import { countSmsSegments, renderLoginCodeSms, renderNotificationSms } from "@/domain/sms/sms-text";
import { type Ctx, can, type Feature } from "./context";
import { bodyOf, invalid, notFound, ok, refuse } from "./reply";
import { type Place, records } from "./shop";

const HOUR_MS = 3_600_000;
/**
 * Price in toman by number of segments. The map is both the list on offer and the check at
 * checkout, so a size missing here cannot be bought.
 */
const PRICES = new Map([
  [200, 90_000],
  [500, 215_000],
  [1000, 410_000],
  [5000, 1_950_000],
]);
/**
 * The comparison is strict: a balance of 49 is low and 50 is not. The sample balance of 38 is low.
 */
const LOW_BALANCE = 50;

const DESCRIPTIONS: Record<SmsEventKey, string> = {
  order_registered: "همین که سفارش مشتری ثبت شود",
  order_confirmed: "وقتی سفارش را تأیید می‌کنید",
  order_shipped: "وقتی سفارش ارسال می‌شود، همراه کد رهگیری",
  order_delivered: "وقتی سفارش به دست مشتری می‌رسد",
  order_cancelled: "وقتی سفارش لغو می‌شود",
  payment_receipt_rejected: "وقتی رسید کارت‌به‌کارت را رد می‌کنید",
  installment_due: "یک روز پیش از سررسید هر قسط",
};

type Purchase = {
  id: string;
  segments: number;
  totalToman: number;
  /**
   * The code here sets only "PENDING" and "CREDITED". The pending route also lists "UNKNOWN".
   */
  status: "PENDING" | "CREDITED" | "FAILED" | "UNKNOWN";
  createdAt: string;
  /**
   * Cleared once the purchase is credited.
   */
  paymentUrl?: string;
};

const hoursAgo = (hours: number) => new Date(Date.now() - hours * HOUR_MS).toISOString();

/**
 * `balanceAfter` is the balance with `delta` already applied, so a caller changes the balance
 * first. With `hours` 0 the entry is dated now.
 */
const ledgerEntry = (type: string, delta: number, balanceAfter: number, hours: number) => ({
  id: randomUUID(),
  type,
  delta,
  balanceAfter,
  createdAt: hoursAgo(hours),
});

/**
 * Builds sample sends from really rendered texts, so that each segment count belongs to the
 * message shown beside it.
 */
function sendsOf({ business }: Place) {
  const code = renderLoginCodeSms({ code: 48213, brand: business.name, webOtpHost: `${business.slug}.ir` });
  const variables = { store_name: business.name, customer_name: "مریم احمدی", order_number: 1024 };
  const order = (event: SmsEventKey) =>
    renderNotificationSms(event, SMS_EVENTS[event].defaultTemplate, variables);
  const sends: [event: string, status: string, message: string][] = [
    ["order_registered", "SENT", order("order_registered")],
    ["customer_login_otp", "SENT", code],
    ["order_shipped", "REJECTED", order("order_shipped")],
    ["order_delivered", "SKIPPED_DISABLED", order("order_delivered")],
  ];
  // The list runs from newest to oldest: the four sends are 1, 6, 11 and 16 hours old.
  return sends.map(([event, status, message], index) => ({
    id: index + 1,
    event,
    status,
    segments: countSmsSegments(message),
    recipient: "09121234567",
    message,
    createdAt: hoursAgo(index * 5 + 1),
  }));
}

/** A shop's text messages to its customers, and the prepaid credit for them. */
export const smsOf = records("sms", (place) => {
  const isEmpty = place.business.filled === "empty";
  // The sample numbers agree with each other: the older grant brings the balance to 50, and the
  // usage of 12 leaves 38. `samplePurchases` is defined further down, which works because this
  // runs on the first read, after the module has loaded.
  return {
    enabled: Object.fromEntries(Object.keys(SMS_EVENTS).map((key) => [key, key !== "order_delivered"])),
    balance: isEmpty ? 0 : 38,
    purchases: isEmpty ? [] : samplePurchases(),
    ledger: isEmpty ? [] : [ledgerEntry("USAGE", -12, 38, 3), ledgerEntry("GRANT", 50, 50, 900)],
    sends: isEmpty ? [] : sendsOf(place),
    /** Purchases by idempotency key. */
    byKey: new Map<string, Purchase>(),
  };
});

export const isSmsCreditLow = (place: Place) => smsOf(place).balance < LOW_BALANCE;

/**
 * At 30 hours old, this purchase is past the one-hour limit in the reconcile route and stays
 * pending there.
 */
const samplePurchases = (): Purchase[] => [
  {
    id: randomUUID(),
    segments: 500,
    totalToman: 215_000,
    status: "PENDING",
    createdAt: hoursAgo(30),
    paymentUrl: "https://gateway.parmel.test/pay/500",
  },
];

const settingsOf = (c: Ctx) => {
  const { enabled, balance } = smsOf(c.var);
  return {
    events: Object.entries(SMS_EVENTS).map(([key, { title }]) => ({
      key,
      title,
      description: DESCRIPTIONS[key as SmsEventKey],
      enabled: enabled[key],
      group: "customer",
    })),
    credit: { balance, lowBalance: isSmsCreditLow(c.var) },
  };
};

export const sms: Feature = (app) => {
  const settings = "/v0/settings/sms-notifications";
  const mayRead = can("settings.notifications", "settings.sms_credit");
  const maySeeCredit = can("settings.sms_credit");

  app.get(settings, mayRead, (c) => ok(c, settingsOf(c)));

  app.put(settings, can("settings.notifications"), async (c) => {
    const changes = ((await bodyOf(c)).events ?? {}) as Record<string, { enabled: boolean }>;
    // Only the events in the body change; the others keep their setting.
    for (const [key, change] of Object.entries(changes)) smsOf(c.var).enabled[key] = change.enabled;
    return ok(c, settingsOf(c), "تنظیمات پیامک ذخیره شد");
  });

  app.get(`${settings}/purchase-options`, maySeeCredit, (c) =>
    ok(c, {
      available: true,
      canPurchase: c.var.membership.role === "OWNER",
      packages: [...PRICES].map(([segments, totalToman]) => ({ segments, totalToman })),
    }),
  );
  app.get(`${settings}/transactions`, maySeeCredit, (c) => ok(c, { items: smsOf(c.var).ledger }));
  app.get(`${settings}/history`, maySeeCredit, (c) => ok(c, smsOf(c.var).sends));

  app.get("/v0/sms-credit-purchases", maySeeCredit, (c) => ok(c, { items: smsOf(c.var).purchases }));
  app.get("/v0/sms-credit-purchases/pending", maySeeCredit, (c) =>
    ok(c, { items: smsOf(c.var).purchases.filter((one) => ["PENDING", "UNKNOWN"].includes(one.status)) }),
  );

  app.post("/v0/sms-credit-purchases/checkout", maySeeCredit, async (c) => {
    const { segments, idempotencyKey } = await bodyOf(c);
    // The permission alone is not enough to buy: the role has to be owner as well. `canPurchase`
    // in the purchase options tells the app the same in advance.
    if (c.var.membership.role !== "OWNER")
      return refuse(c, 403, "OWNER_ONLY", "خرید اعتبار فقط برای مالک کسب‌وکار ممکن است");
    const kept = smsOf(c.var);
    // `Number` lets "500" match as well as 500. An unknown size gives undefined and is refused
    // below.
    const totalToman = PRICES.get(Number(segments));
    if (!totalToman || typeof idempotencyKey !== "string") return invalid(c, "این بسته فروخته نمی‌شود");
    // A repeated request with the same key gets the first purchase back, so a retry does not
    // create a second one.
    let purchase = kept.byKey.get(idempotencyKey);
    if (!purchase) {
      const id = randomUUID();
      purchase = {
        id,
        segments: Number(segments),
        totalToman,
        status: "PENDING",
        createdAt: new Date().toISOString(),
        paymentUrl: `https://gateway.parmel.test/pay/${id}`,
      };
      // The map and the list hold the same object, so a status changed through the list also shows
      // when the key is sent again.
      kept.byKey.set(idempotencyKey, purchase);
      kept.purchases.unshift(purchase);
    }
    return ok(c, { purchase, redirectUrl: purchase.paymentUrl });
  });

  app.post("/v0/sms-credit-purchases/:id/reconcile", maySeeCredit, (c) => {
    const kept = smsOf(c.var);
    const purchase = kept.purchases.find((one) => one.id === c.req.param("id"));
    if (!purchase) return notFound(c, "خرید");
    // There is no bank here, so a purchase counts as paid if it was started less than an hour ago.
    const isPaid = Date.now() - Date.parse(purchase.createdAt) < HOUR_MS;
    // The status check makes the call repeatable: a purchase that is already credited does not add
    // its segments again.
    if (purchase.status !== "CREDITED" && isPaid) {
      Object.assign(purchase, { status: "CREDITED", paymentUrl: undefined });
      // Comes before the ledger entry, which records the new balance: 38 plus 500 segments gives
      // 538.
      kept.balance += purchase.segments;
      kept.ledger.unshift(ledgerEntry("PURCHASE", purchase.segments, kept.balance, 0));
    }
    return ok(c, { status: purchase.status });
  });
};
