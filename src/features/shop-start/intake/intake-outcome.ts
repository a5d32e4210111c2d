/*
 * Sorts an intake into the outcome to show, and picks the text for one that made no products.
 */
import { isShopStartIntakeActive } from "@/domain/storefront/intake-active";
import type { ShopStartIntake } from "../records";

type IntakeOutcome = "working" | "made" | "nothing" | "unreadable";

export function intakeOutcome(intake: ShopStartIntake | undefined, hasFailed: boolean): IntakeOutcome {
  // A failed read counts only while there is no intake at all. One that was read before is still
  // judged by its own state.
  if (!intake) return hasFailed ? "unreadable" : "working";
  if (isShopStartIntakeActive(intake)) return "working";
  // A failed intake is "nothing" even if `created` is 3.
  return intake.status === "done" && intake.created > 0 ? "made" : "nothing";
}

const NOTHING_FOUND = "کالایی پیدا نشد. از نزدیک‌تر و با نور بیشتر عکس بگیر.";
const REASONS = new Map([
  ["NOTHING_FOUND", NOTHING_FOUND],
  ["BAD_PHOTO", "این عکس‌ها خوانده نشد. دوباره عکس بگیر."],
  ["AI_UNAVAILABLE", "دستیار الان در دسترس نیست. کمی بعد دوباره امتحان کن."],
]);

/** Why no product was made. */
export function reasonForNothing({ message, errorCode, skipped }: ShopStartIntake): string {
  if (message) return message;
  // Any error code hides the skipped count, and a code that is not in the map gets a general text.
  if (errorCode) return REASONS.get(errorCode) ?? "کالایی ساخته نشد. دوباره امتحان کن.";
  return skipped > 0 ? "کالاهای این عکس‌ها را از قبل داشتی." : NOTHING_FOUND;
}
