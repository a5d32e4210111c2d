/*
 * Answers requests about the signed-in member, the subscription, the setup progress, the business
 * currency and the dollar rate. Changing the currency or the rate reaches beyond the settings: the
 * first rewrites the currency of prices and orders, the second renews the ids of dollar prices.
 * Both change the shop's records in place, so later requests see the result.
 */
import { BUSINESS_CURRENCY_ONLY_MESSAGE, isBusinessCurrencyCode } from "@/domain/money/business-currency";
import { defaultRatePolicy } from "@/domain/money/settings";
import { allVariants, catalogOf, nextId } from "./catalog/records";
import { can, type Feature } from "./context";
import { businessCurrencyOf, currencyOf, dollarRateOf, moneyOf } from "./money";
import { ordersOf } from "./orders/records";
import { bodyOf, invalid, notFound, ok, textOf } from "./reply";
import { olderSalesOf } from "./sample/older-sales";
import type { Place } from "./shop";

function currencySettings(place: Place) {
  const { id, code, symbol, precision } = businessCurrencyOf(place);
  return {
    businessCurrencyCode: code,
    businessCurrencySymbol: symbol,
    businessCurrencyId: id,
    businessCurrencyPrecision: precision,
  };
}

export const settings: Feature = (app) => {
  app.get("/v0/admin/me", (c) => {
    const { person, membership, permissions } = c.var;
    return ok(c, {
      id: person.id,
      firstName: person.firstName,
      lastName: person.lastName,
      role: membership.role,
      roleKey: membership.roleKey,
      permissions: [...permissions],
    });
  });

  app.get("/v0/subscriptions/current", (c) => ok(c, { access: { status: c.var.business.access } }));

  app.get("/v0/dashboard/setup", (c) => {
    const { products } = catalogOf(c.var);
    const variants = products.flatMap((product) => product.variants);
    const hasThresholds = variants.some((variant) => variant.stock.some((one) => one.minStock !== null));
    const status = hasThresholds ? "ready" : "todo";
    return ok(c, {
      groups: [
        {
          id: "stock",
          title: "موجودی",
          tasks: [{ id: "stock-thresholds", title: "حد کمبود موجودی", status }],
        },
      ],
      counts: {
        activePrices: variants.flatMap((variant) => variant.prices).filter((price) => price.active).length,
        shippingZones: products.length > 0 ? 2 : 0,
      },
    });
  });

  app.get("/v0/settings/currency", (c) => ok(c, currencySettings(c.var)));

  app.put("/v0/settings/currency", can("settings.currencies"), async (c) => {
    const { businessCurrencyId } = await bodyOf(c);
    // The comparison is strict, so an id sent as the text "2" finds no currency and is answered as
    // not found.
    const currency = catalogOf(c.var).currencies.find((one) => one.id === businessCurrencyId);
    if (!currency) return notFound(c, "واحد پول");
    if (!isBusinessCurrencyCode(currency.code)) return invalid(c, BUSINESS_CURRENCY_ONLY_MESSAGE);
    // This still holds the old currency id, which both loops compare against. It must be
    // overwritten only after them, or they would look for the new id and leave the old amounts
    // behind.
    const money = moneyOf(c.var);
    // Only the currency's name changes: prices and orders keep their numbers, so 500 tomans become 500 rials.
    for (const { variants, base } of catalogOf(c.var).products) {
      // A product may have prices of its own in base, besides those of its variants.
      for (const price of [...variants, ...(base ? [base] : [])].flatMap(({ prices }) => prices)) {
        // Prices in another currency, such as dollars, keep it.
        if (price.currencyId === money.businessCurrencyId) price.currencyId = currency.id;
      }
    }
    for (const order of [...ordersOf(c.var), ...olderSalesOf(c.var)]) {
      if (order.currencyId === money.businessCurrencyId) order.currencyId = currency.id;
    }
    money.businessCurrencyId = currency.id;
    return ok(c, currencySettings(c.var), "واحد پول ذخیره شد");
  });

  app.get("/v0/rates", (c) => {
    const { code, precision } = businessCurrencyOf(c.var);
    const rate = dollarRateOf(c.var);
    // Without a dollar entry in the catalogue, the reply lists no currencies instead of failing.
    const dollar = catalogOf(c.var).currencies.find((one) => one.code === rate.from);
    const policy = defaultRatePolicy(rate.from, code);
    return ok(c, {
      moduleActive: true,
      businessCurrency: { code, precision },
      currencies: dollar ? [{ ...dollar, policy, rate: { ...rate, isStale: false } }] : [],
      providers: [
        { key: "tabloo", name: "تابلو (tgju)", enabled: true, healthy: true, lastSuccessAt: rate.observedAt },
      ],
    });
  });

  app.post("/v0/rates/manual", can("pricing.rates"), async (c) => {
    const body = await bodyOf(c);
    const rate = textOf(body.rate);
    if (body.currency !== "USD") return notFound(c, "ارز");
    // The pattern refuses empty text, signs, separators and forms like "1e5", which Number alone
    // would accept in part. "0.0" passes the pattern and is caught by the second check.
    if (!/^\d+(\.\d+)?$/.test(rate) || Number(rate) <= 0)
      return invalid(c, "نرخ باید عددی بزرگ‌تر از صفر باشد");
    // A shop that counts in rials enters ten times the stored figure: "900000" is kept as "90000".
    // In other cases the text is stored as entered.
    const value = businessCurrencyOf(c.var).code === "IRR" ? String(Number(rate) / 10) : rate;
    moneyOf(c.var).dollarRate = { value, observedAt: new Date().toISOString(), sourceLabel: "نرخ دستی" };
    // Dollar prices now convert to different amounts. They get new ids, so that a cart with the old price is rejected.
    const prices = allVariants(c.var).flatMap(({ variant }) => variant.prices);
    for (const price of prices) {
      // The ids are assigned one at a time into the same list that nextId receives, so each call
      // takes the ids already given into account.
      if (currencyOf(c.var, price.currencyId).code === body.currency) price.id = nextId(prices);
    }
    // Returns the rate as entered, not the converted figure that was stored.
    return ok(c, { currency: "USD", rate }, "نرخ ثبت شد");
  });
};
