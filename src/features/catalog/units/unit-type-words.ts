import type { UnitType } from "@/domain/catalog/unit-labels";

/** What the list of units calls each kind; forms and products say "وزنی" where it says "وزن". */
const WORDS: Record<UnitType, string> = { VOLUME: "حجم", WEIGHT: "وزن", COUNT: "تعداد", LENGTH: "طول" };

/** A kind that the app does not know has no word. */
export function unitTypeWord(type: string): string | undefined {
  return Object.hasOwn(WORDS, type) ? WORDS[type as UnitType] : undefined;
}
