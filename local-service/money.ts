/*
 * Resolves a shop's currencies and converts prices into its business currency. The stored money
 * record holds only a currency id and a dollar rate, and the currency details come from the
 * catalogue.
 */
import { convertAmountWithoutRate } from "@/domain/money/format";
import { tryLiveUnitPrice } from "@/domain/money/settings";
import { catalogOf } from "./catalog/records";
import { DOLLAR_RATE } from "./sample/currencies";
import { type Place, records } from "./shop";

/** The shop's currency, and the current dollar rate in tomans. */
export const moneyOf = records("money", () => ({
  businessCurrencyId: 1,
  dollarRate: { value: DOLLAR_RATE, observedAt: new Date().toISOString(), sourceLabel: "تابلو (tgju)" },
}));

export function currencyOf(place: Place, id: number) {
  const { currencies } = catalogOf(place);
  // An unknown id falls back to the first currency, so the catalogue needs at least one.
  return currencies.find((one) => one.id === id) ?? currencies[0];
}

export const businessCurrencyOf = (place: Place) => currencyOf(place, moneyOf(place).businessCurrencyId);

export function dollarRateOf(place: Place) {
  const { dollarRate } = moneyOf(place);
  const to = businessCurrencyOf(place).code;
  // The stored rate is in tomans, and one toman is ten rials. Appending a zero to the text
  // multiplies a whole number by ten: "85000" becomes "850000".
  return { ...dollarRate, from: "USD", to, value: to === "IRR" ? `${dollarRate.value}0` : dollarRate.value };
}

/** Converts a price to the shop's currency, with the dollar rate if needed. Null if it cannot be converted. */
export function toBusinessAmount(place: Place, price: number, currencyId: number): number | null {
  const from = currencyOf(place, currencyId);
  const to = businessCurrencyOf(place);
  const direct = convertAmountWithoutRate(price, from.code, to.code);
  // A direct conversion wins. The rate is only for dollar prices, so other pairs without a direct
  // conversion give null.
  if (direct !== null || from.code !== "USD") return direct;
  const live = tryLiveUnitPrice({
    price,
    priceCurrency: from.code,
    priceCurrencyPrecision: from.precision,
    rate: dollarRateOf(place),
    targetPrecision: to.precision,
  });
  return live === null ? null : Number(live);
}
