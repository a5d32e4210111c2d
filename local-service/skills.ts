/*
 * Serves one fixed list of assistant skills, which is the same for all shops and is not stored
 * with their records.
 */
import { can, type Feature } from "./context";
import { ok } from "./reply";

/**
 * `state` is spread last and overrides the three defaults: `{ isEnabled: false }` leaves a skill
 * active and granted.
 */
const skill = (
  code: string,
  name: string,
  category: string | null,
  description: string | null,
  state: { isActive?: boolean; isGranted?: boolean; isEnabled?: boolean } = {},
) => ({
  code,
  name,
  category: category && { name: category },
  description,
  isActive: true,
  isGranted: true,
  isEnabled: true,
  ...state,
});

const SKILLS = [
  skill("orders", "پیگیری سفارش‌ها", "فروش", "سفارش‌های منتظر را پیدا می‌کند و وضعیتشان را تغییر می‌دهد."),
  skill("pricing", "قیمت‌گذاری گروهی", "محصولات", "قیمت چند محصول را یک‌جا بالا یا پایین می‌برد."),
  skill("studio", "عکس محصول", "استودیو", "پس‌زمینهٔ عکس‌ها را عوض می‌کند.", { isEnabled: false }),
  skill("payroll", "حقوق و دستمزد", "مالی", null, { isGranted: false }),
  skill("campaigns", "کمپین پیامکی", null, "پیام گروهی به مشتریان می‌فرستد.", { isActive: false }),
];

/** What the assistant can do for the shop. */
export const skills: Feature = (app) => {
  // Only `isActive` filters the list. "studio" and "payroll" are still sent, with their flags,
  // while "campaigns" needs `includeInactive=true`.
  app.get("/v0/skills", can("chat.use"), (c) =>
    ok(
      c,
      SKILLS.filter((one) => one.isActive || c.req.query("includeInactive") === "true"),
    ),
  );
};
