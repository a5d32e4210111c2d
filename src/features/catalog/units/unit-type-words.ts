import type { UnitType } from "@/domain/catalog/unit-labels";

/** The unit types as the list of units names them, such as "وزن". Forms and products use "وزنی" instead. */
const WORDS: Record<UnitType, string> = { VOLUME: "حجم", WEIGHT: "وزن", COUNT: "تعداد", LENGTH: "طول" };

/** Returns undefined for a type that the app does not know. */
export function unitTypeWord(type: string): string | undefined {
  return Object.hasOwn(WORDS, type) ? WORDS[type as UnitType] : undefined;
}
