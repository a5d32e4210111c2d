/*
 * Checks `cardPrice` with an amount from the server, a foreign price converted by the server or at
 * a live rate, and one without a rate. The last two differ only in `liveOf`.
 */
import { buildMoneyDisplay } from "@/money/money-display";
import { cardPrice } from "./card-price";

const money = {
  businessCode: "TMN",
  format: buildMoneyDisplay(null).format,
  formatPrice: (amount: unknown) => `${amount} تومان`,
  liveOf: () => null,
};
/**
 * The half shows that the result is rounded: 3 * 100,000.5 = 300,001.5, which becomes 300002.
 */
const live = { ...money, liveOf: (price: unknown) => ({ amount: Number(price) * 100_000.5 }) };

test.each([
  ["the server's amount", { price: 5000, code: "IRR", amount: 500.5 }, money, { text: "501 تومان" }],
  [
    "dollars that the server converted",
    { price: 3, code: "USD", amount: 9 },
    live,
    { text: "9 تومان", original: "۳ USD" },
  ],
  [
    "dollars at today's rate",
    { price: 3, code: "USD", amount: null },
    live,
    { text: "300002 تومان", original: "۳ USD" },
  ],
  ["dollars without a rate", { price: 3, code: "USD", amount: null }, money, { text: "۳ USD" }],
])("a card shows %s", (_case, { code, ...price }, texts, expected) => {
  const shown = cardPrice({ ...price, currency: { code } }, texts as typeof money);
  // The formatter may put a no-break space between number and currency, so it is replaced by the
  // plain space of the expected texts.
  expect(JSON.parse(JSON.stringify(shown).replaceAll("\u00A0", " "))).toEqual(expected);
});
