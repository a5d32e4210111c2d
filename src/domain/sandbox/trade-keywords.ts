import { normalizePersianChars } from "../text/persian";
import type { BusinessCategory, SandboxTradeKey } from "./trades";

// Spaces and zero-width non-joiners are removed from a text before it is searched, so the keywords contain none either.
const VEHICLE = ["خودرو", "اتومبیل", "موتورسیکلت", "قطعاتیدکی", "لنتترمز"];
const GOLD = ["طلا", "جواهر", "زرگر", "سکه"];
const SILVER = ["نقره"];
const ACCESSORY = ["اکسسوری", "زیور", "بدلیجات", "بیجو"];
const WATCH = ["ساعت"];
const SMART = ["هوشمند", "دیجیتال", "موبایل"];

/** Checked in this order, after vehicles, jewellery, accessories and watches. The first match wins. */
const TRADES_BY_KEYWORD: [SandboxTradeKey, string[]][] = [
  ["beauty", ["ادکلن", "ادوکلن", "ادوپرفیوم"]],
  ["beauty", ["آرایش", "زیبایی", "بهداشت", "عطر", "مراقبت", "سلامت", "دارو"]],
  ["kids", ["کودک", "نوزاد", "اسباببازی", "بچه", "بچگانه", "سیسمونی"]],
  ["fashion", ["پوشاک", "لباس", "کفش", "کیف", "مانتو", "شال", "روسری", "فشن", "بوتیک"]],
  ["home", ["خانه", "آشپزخانه", "دکور", "مبلمان", "لوازمخانگی", "ظروف"]],
  ["digital", ["دیجیتال", "موبایل", "لپتاپ", "کامپیوتر", "لوازمجانبی", "الکترونیک", "گوشی"]],
  [
    "grocery",
    [
      "خوراک",
      "غذا",
      "خواربار",
      "قهوه",
      "شیرینی",
      "عطاری",
      "ادویه",
      "سوپرمارکت",
      "نوشیدنی",
      "آجیل",
      "خشکبار",
      "نان",
      "پروتئین",
    ],
  ],
  ["sport", ["ورزش", "سفر", "کوهنوردی", "چمدان", "دوچرخه"]],
  ["books", ["کتاب", "نوشت", "تحریر", "استیکر"]],
  ["tools", ["ابزار", "یراق", "دریل", "پیچومهره", "الکتروابزار"]],
  ["auto-parts", ["یدکی"]],
];

type OptionalText = string | null | undefined;

/** Returns the trade that the keywords in a shop's description indicate, or "general" if there are none. */
export function resolveTradeCatalogKey(text: OptionalText): SandboxTradeKey {
  const has = keywordFinder(text);
  if (has(VEHICLE)) return "auto-parts";
  const isAccessory = has(ACCESSORY) || (has(WATCH) && !has(SMART));
  if (has(GOLD) || (has(SILVER) && !isAccessory)) return "jewellery";
  if (isAccessory) return "fashion";
  if (has(WATCH)) return "digital";
  return TRADES_BY_KEYWORD.find(([, keywords]) => has(keywords))?.[0] ?? "general";
}

export function isGoldTrade(text: OptionalText): boolean {
  return keywordFinder(text)(GOLD);
}

/**
 * Returns the chosen trade. If it is missing or "general", returns the trade that the shop's description (`text`)
 * indicates, unless the description is empty.
 */
export function signupTradeKey<K extends string | null | undefined>(
  tradeKey: K,
  text: OptionalText,
): K | SandboxTradeKey {
  if ((tradeKey && tradeKey !== "general") || !text?.trim()) return tradeKey;
  return resolveTradeCatalogKey(text);
}

/**
 * Finds the trade that the description indicates, and returns the category of that trade whose name has the most words
 * in common with the description. Null if there is no such trade or category.
 */
export function suggestCategoryForWords(
  description: OptionalText,
  categories: readonly BusinessCategory[],
): BusinessCategory | null {
  const trade = resolveTradeCatalogKey(description);
  if (trade === "general") return null;
  const words = new Set(wordsOf(description ?? ""));
  const shared = (category: BusinessCategory) =>
    wordsOf(category.name).filter((word) => words.has(word)).length;
  return categories
    .filter((category) => category.tradeKey === trade)
    .reduce<BusinessCategory | null>(
      (best, category) => (best && shared(category) <= shared(best) ? best : category),
      null,
    );
}

function keywordFinder(text: OptionalText): (keywords: string[]) => boolean {
  const compact = normalizePersianChars(text ?? "").replace(/[\s\u200c]/g, "");
  return (keywords) => keywords.some((keyword) => compact.includes(normalizePersianChars(keyword)));
}

function wordsOf(text: string): string[] {
  return normalizePersianChars(text)
    .split(/[\s\u200c،,./()-]+/)
    .filter((word) => word.length > 1);
}
