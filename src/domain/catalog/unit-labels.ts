export const UNIT_TYPE_LABELS = { COUNT: "تعدادی", WEIGHT: "وزنی", LENGTH: "طولی", VOLUME: "حجمی" };
export const UNIT_BASE_LABELS = { COUNT: "عدد", WEIGHT: "کیلوگرم", LENGTH: "متر", VOLUME: "لیتر" };

export type UnitType = keyof typeof UNIT_TYPE_LABELS;

/** The fields of a unit from which its label is made. */
export type UnitLike = {
  type?: string | null;
  typeLabel?: string | null;
  baseUnitLabel?: string | null;
  name?: string | null;
};

type MaybeUnit = UnitLike | null | undefined;

/** The first match counts, so the order matters: "میلی‌متر" is a length, "میلی‌گرم" a weight. */
const TYPE_BY_WORDS: [UnitType, string[]][] = [
  ["COUNT", ["تعدادی", "عدد"]],
  ["WEIGHT", ["کیلو", "گرم"]],
  ["LENGTH", ["سانتی", "متر"]],
  ["VOLUME", ["لیتر", "میلی"]],
];

export function isUnitType(value: unknown): value is UnitType {
  return typeof value === "string" && Object.hasOwn(UNIT_TYPE_LABELS, value);
}

export function resolveUnitTypeKey(unit: MaybeUnit): UnitType | null {
  const type = unit?.type?.trim().toUpperCase();
  if (isUnitType(type)) return type;
  const words = [unit?.typeLabel, unit?.baseUnitLabel, unit?.name].join("").replace(/\s/g, "");
  return TYPE_BY_WORDS.find(([, signs]) => signs.some((sign) => words.includes(sign)))?.[0] ?? null;
}

/** Returns the unit's label with the standard word for its type, if the type is known. */
export function formatUnitTypeLabel(unit: MaybeUnit): string {
  const type = resolveUnitTypeKey(unit);
  return withBase(
    type ? UNIT_TYPE_LABELS[type] : trimmed(unit?.typeLabel),
    trimmed(unit?.baseUnitLabel) || (type ? UNIT_BASE_LABELS[type] : ""),
    trimmed(unit?.name),
  );
}

/** Returns the unit's label in the business's own words. */
export function formatUnitLabel(unit: MaybeUnit): string {
  return withBase(trimmed(unit?.typeLabel), trimmed(unit?.baseUnitLabel), trimmed(unit?.name));
}

const trimmed = (text: string | null | undefined) => text?.trim() ?? "";

function withBase(type: string, base: string, name: string): string {
  return type && base ? `${type} (${base})` : type || base || name;
}
