/**
 * Defines the trades with their Persian labels; the key type, the run-time key list and the guard
 * derive from this table, so a new entry reaches all three. Keywords that lead to a trade are kept
 * separately.
 */
export const SANDBOX_TRADE_LABELS = {
  fashion: "پوشاک و مد",
  beauty: "آرایشی و بهداشتی",
  jewellery: "طلا و جواهر",
  home: "خانه و آشپزخانه",
  digital: "کالای دیجیتال و موبایل",
  grocery: "سوپرمارکت و خوراکی",
  kids: "کودک و نوزاد",
  sport: "ورزش و سفر",
  books: "کتاب و لوازم تحریر",
  "auto-parts": "لوازم یدکی خودرو",
  tools: "ابزار و یراق",
  general: "فروشگاه عمومی",
};

export type SandboxTradeKey = keyof typeof SANDBOX_TRADE_LABELS;

export const SANDBOX_TRADE_KEYS = Object.keys(SANDBOX_TRADE_LABELS) as SandboxTradeKey[];

/**
 * Inherited names such as "toString" are refused, because only the listed keys are compared.
 */
export function isSandboxTradeKey(value: unknown): value is SandboxTradeKey {
  return SANDBOX_TRADE_KEYS.includes(value as SandboxTradeKey);
}

/** One of the server's shop categories. */
export type BusinessCategory = { id: string; name: string; icon: string; tradeKey: SandboxTradeKey };
