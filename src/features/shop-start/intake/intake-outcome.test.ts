/*
 * Lists which outcome each state of an intake leads to, and which text explains an intake without
 * products.
 */
import type { ShopStartIntake } from "../records";
import { intakeOutcome, reasonForNothing } from "./intake-outcome";

/**
 * A finished intake that made nothing. Each case overrides some fields, so `{}` tests it
 * unchanged.
 */
const DONE = {
  id: "1",
  status: "done",
  items: [],
  products: [],
  created: 0,
  skipped: 0,
  message: null,
} satisfies ShopStartIntake;

// Null stands for an intake that has not been read. A failed read matters only then, as the
// "collecting" case shows.
it.each<[Partial<ShopStartIntake> | null, boolean, string]>([
  [null, false, "working"],
  [null, true, "unreadable"],
  [{ status: "collecting", created: 3 }, true, "working"],
  [{ created: 3 }, false, "made"],
  [{}, false, "nothing"],
  [{ status: "failed", created: 3 }, false, "nothing"],
])("an intake %j (read failed: %s) is %s", (intake, hasFailed, outcome) => {
  expect(intakeOutcome(intake ? { ...DONE, ...intake } : undefined, hasFailed)).toBe(outcome);
});

// The cases follow the order of precedence: "PRODUCT_CAP" has no text of its own and gets the
// general one, although two products were skipped.
it.each<[Partial<ShopStartIntake>, string]>([
  [{ message: "پیام سرور", errorCode: "BAD_PHOTO" }, "پیام سرور"],
  [{ errorCode: "PRODUCT_CAP", skipped: 2 }, "کالایی ساخته نشد. دوباره امتحان کن."],
  [{ skipped: 2 }, "کالاهای این عکس‌ها را از قبل داشتی."],
  [{}, "کالایی پیدا نشد. از نزدیک‌تر و با نور بیشتر عکس بگیر."],
])("without products, %j says %s", (intake, text) => {
  expect(reasonForNothing({ ...DONE, ...intake })).toBe(text);
});
