/** The currencies in which a shop can set its prices. One toman is ten rials. */
export const CURRENCIES = [
  { id: 1, code: "TMN", name: "تومان", symbol: "تومان", precision: 0, type: "FIAT" },
  { id: 2, code: "IRR", name: "ریال", symbol: "ریال", precision: 0, type: "FIAT" },
  { id: 3, code: "USD", name: "دلار آمریکا", symbol: "$", precision: 2, type: "FIAT" },
];

/** Tomans for one dollar. */
export const DOLLAR_RATE = "98500";
