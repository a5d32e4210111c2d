import type { UnitRecord } from "@/core/product-data-store";
import {
  resolveUnitTypeKey,
  UNIT_BASE_LABELS,
  type UnitLike,
  type UnitType,
} from "@/domain/catalog/unit-labels";

const UNIT_TYPES = Object.keys(UNIT_BASE_LABELS) as UnitType[];

export type UnitOption = UnitRecord & UnitLike;

const plain = (text: string | null | undefined) => (text ?? "").replace(/\s/g, "").toLowerCase();

/** Scores how well a unit represents its type: for weights, "کیلوگرم" scores higher than "گرم". */
function scoreOf({ baseUnitLabel, typeLabel, name }: UnitLike, type: UnitType): number {
  const standard = plain(UNIT_BASE_LABELS[type]);
  return (
    (plain(baseUnitLabel) === standard ? 3 : 0) +
    (plain(typeLabel) === standard ? 2 : 0) +
    (plain(name) === standard ? 1 : 0) +
    (baseUnitLabel ? 1 : 0)
  );
}

/**
 * Returns one unit of each type: the selected unit if it has that type, otherwise the best match (see `scoreOf`). Types
 * without units are left out.
 */
export function buildUnitOptions(units: readonly UnitOption[], unitId: number): UnitOption[] {
  return UNIT_TYPES.flatMap((type) => {
    const ofType = units.filter((unit) => resolveUnitTypeKey(unit) === type);
    const best = ofType.reduce<UnitOption | undefined>(
      (held, unit) => (held && scoreOf(held, type) >= scoreOf(unit, type) ? held : unit),
      undefined,
    );
    const unit = ofType.find(({ id }) => id === unitId) ?? best;
    return unit
      ? [{ ...unit, type, baseUnitLabel: unit.baseUnitLabel?.trim() || UNIT_BASE_LABELS[type] }]
      : [];
  });
}
