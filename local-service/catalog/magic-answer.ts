/*
 * Matches a product name against a small built-in table and turns the result into form
 * suggestions. A hit takes its text and specs from the table, looks up the category in the shop's
 * own catalog and puts the price on the form's first variant or on the product. A miss keeps the
 * given name and adds a general description. Nothing is saved here.
 */
import type { Ctx } from "../context";
import { type Body, textOf } from "../reply";
import { catalogOf } from "./records";

interface Known {
  /** The entry is used if the product's name contains any of these words. */
  words: string[];
  title: string;
  about: string;
  category: string;
  /** Thousands of tomans. */
  price: number;
  specs: [label: string, value: string][];
}

/** What the assistant suggests for some kinds of products. All others get a general suggestion. */
const KNOWN: Known[] = [
  {
    words: ["مربا"],
    title: "مربای به خانگی ۳۰۰ گرمی",
    about: "پخته‌شده با به تازه و شکر قهوه‌ای، بدون رنگ و نگهدارنده. پس از بازکردن در یخچال بماند.",
    category: "عسل، مربا و هدیه",
    price: 185,
    specs: [
      ["وزن خالص", "۳۰۰ گرم"],
      ["نگهداری", "جای خشک و خنک"],
    ],
  },
  {
    words: ["قابلمه", "تابه"],
    title: "قابلمه چدنی لعابی ۲۴ سانتی‌متر",
    about: "بدنهٔ چدن با لعاب داخلی؛ گرما را یکدست پخش می‌کند و روی همهٔ اجاق‌ها می‌نشیند.",
    category: "پخت‌وپز",
    price: 2450,
    specs: [
      ["جنس", "چدن لعابی"],
      ["قطر", "۲۴ سانتی‌متر"],
    ],
  },
  {
    words: ["فنجان", "ماگ", "لیوان"],
    title: "ماگ سرامیکی دست‌ساز ۳۰۰ میلی‌لیتری",
    about: "لعاب بدون سرب، مناسب ماشین ظرف‌شویی و مایکروویو.",
    category: "سرو و پذیرایی",
    price: 320,
    specs: [
      ["جنس", "سرامیک"],
      ["گنجایش", "۳۰۰ میلی‌لیتر"],
    ],
  },
];

/**
 * Looks for substrings, so a word also counts inside a longer one. The first matching entry in the
 * table wins.
 */
const findKnown = (text: string) => KNOWN.find(({ words }) => words.some((word) => text.includes(word)));

/** Reads the form's variants from the JSON text that the app sends with the request. */
function variantsIn(formContext: unknown): Body[] {
  // Without any text an empty object is parsed, but malformed JSON throws.
  const context: Body = JSON.parse(textOf(formContext) || "{}");
  return Array.isArray(context.variants) ? context.variants : [];
}

/** What the assistant proposes for a product with this name. */
export function magicAnswer(c: Ctx, title: string, formContext: unknown) {
  const known = findKnown(title);
  if (!known) {
    const description = `${title}، انتخابی مناسب برای خانه؛ با بسته‌بندی سالم و ارسال سریع.`;
    const suggested = { title, description, specs: [{ label: "کشور سازنده", value: "ایران" }] };
    return { suggested, meta: { lookupSource: null, webSources: [] } };
  }
  // The table holds a category name because ids belong to the shop. If the shop has no category by
  // that name, `categoryIds` is left out.
  const category = catalogOf(c.var).categories.find((one) => one.name === known.category);
  // An entry's 185 becomes 185,000 here.
  const price = { price: known.price * 1000, priceCurrency: "TMN" };
  // Only the first variant gets the price, as an edit addressed by its `localId`. A form without
  // variants gets it on the product itself, with a 5 percent discount.
  const [variant] = variantsIn(formContext);
  return {
    suggested: {
      title: known.title,
      description: known.about,
      ...(category ? { categoryIds: [category.id] } : {}),
      ...(variant
        ? { variants: [{ operation: "edit", targetLocalId: variant.localId, ...price }] }
        : { ...price, discountPercent: 5 }),
      specs: known.specs.map(([label, value]) => ({ label, value })),
    },
    meta: {
      lookupSource: {
        id: known.title,
        provider: "DIGIKALA",
        sourceUrl: "https://www.digikala.com/search/",
        title: known.title,
      },
      webSources: [{ title: "راهنمای خرید و نگهداری", url: "https://www.example.com/guide" }],
    },
  };
}
