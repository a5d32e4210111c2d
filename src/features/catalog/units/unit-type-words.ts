import type { UnitType } from "@/domain/catalog/unit-labels";

/** Names of the unit types in the list of units, such as "وزن". Forms use `UNIT_TYPE_LABELS`, such as "وزنی". */
const WORDS: Record<UnitType, string> = { VOLUME: "حجم", WEIGHT: "وزن", COUNT: "تعداد", LENGTH: "طول" };

/** Returns undefined for a type that the app does not know. */
export function unitTypeWord(type: string): string | undefined {
  return Object.hasOwn(WORDS, type) ? WORDS[type as UnitType] : undefined;
}
