import { amount, record } from "@/core/http/shape";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { recordHooks } from "./record-hooks";

export type UnitInput = {
  type: UnitType;
  /** The business's own names for the type and for its base unit. */
  typeLabel: string;
  baseUnitLabel: string;
};

export type Unit = UnitInput & { id: number; name?: string };

const units = recordHooks<Unit, UnitInput>({
  path: "units",
  read: record<Unit>({ id: amount }),
  isLike: (unit, { typeLabel, baseUnitLabel }) =>
    unit.typeLabel === typeLabel && unit.baseUnitLabel === baseUnitLabel,
  done: {
    create: "واحد با موفقیت ایجاد شد",
    update: "واحد با موفقیت ویرایش شد",
    delete: "واحد با موفقیت حذف شد",
  },
});

export const unitKeys = units.keys;
export const useUnits = units.useList;
export const useUnit = units.useOne;
export const useCreateUnit = units.useCreate;
export const useUpdateUnit = units.useUpdate;
export const useDeleteUnit = units.useDelete;
