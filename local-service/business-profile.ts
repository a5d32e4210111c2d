/*
 * Reads and updates the details of the current business, which live in two places: the business
 * object itself and a separate store profile. profileOf merges both into one flat reply, and the
 * PATCH route splits the body back into the two. This relies on storeProfileOf giving back the
 * same object for the same place.
 */
import { type Ctx, can, type Feature } from "./context";
import { bodyOf, invalid, ok } from "./reply";
import { records } from "./shop";

type StoreProfile = { storeTitle: string | null; storeCategory: string | null; phone: string | null };

/** The title, category and phone number that a shop shows on its own website. */
export const storeProfileOf = records(
  "store-profile",
  ({ business }): StoreProfile =>
    business.filled === "empty"
      ? { storeTitle: null, storeCategory: null, phone: null }
      : { storeTitle: "خرید آنلاین خوراکی‌های محلی نارون", storeCategory: "خانه و آشپزخانه", phone: null },
);

const CATEGORIES = [
  "پوشاک و مد",
  "آرایشی و بهداشتی",
  "خانه و آشپزخانه",
  "سوپرمارکت و خوراکی",
  "کالای دیجیتال و موبایل",
  "کودک و نوزاد",
  "کتاب و لوازم تحریر",
];

function profileOf(c: Ctx) {
  const { id, name, slug, logoUrl, description, keywords, updatedAt } = c.var.business;
  return { id, name, slug, logoUrl, description, keywords, updatedAt, ...storeProfileOf(c.var) };
}

/** Name, logo, description and website details of a business. */
export const businessProfile: Feature = (app) => {
  app.get("/v0/business/current", (c) => ok(c, profileOf(c)));

  app.patch("/v0/business/current", can("settings.profile"), async (c) => {
    const { name, logoUrl, description, ...store } = await bodyOf(c);
    // A missing name means no change, while null, blank text or another type is refused before
    // anything is written.
    if (name !== undefined && (typeof name !== "string" || !name.trim()))
      return invalid(c, "نام فروشگاه را وارد کنید");
    const { business } = c.var;
    if (typeof name === "string") business.name = name;
    // Null removes the logo; leaving the field out keeps it. For the description, null becomes an
    // empty string.
    if (logoUrl !== undefined) business.logoUrl = logoUrl as string | null;
    if (description !== undefined) business.description = String(description ?? "");
    // Whatever remains of the body after the three named fields is copied into the store profile.
    Object.assign(storeProfileOf(c.var), store);
    business.updatedAt = new Date().toISOString();
    return ok(c, profileOf(c), "مشخصات فروشگاه ذخیره شد");
  });

  app.get("/v0/seo/business-category-catalog", (c) =>
    ok(
      c,
      CATEGORIES.map((name) => ({ name })),
    ),
  );
};
