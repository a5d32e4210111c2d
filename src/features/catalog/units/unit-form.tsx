/*
 * Edits a new or existing unit through three required fields. Their state lives here, and
 * `FormFrame` gets what is derived from it: whether anything changed, the first problem and the
 * function that saves. Whether a unit is created or updated is up to the `onSave` of the caller.
 */
import { useState } from "react";
import { UNIT_TYPE_LABELS, type UnitType } from "@/domain/catalog/unit-labels";
import { type Unit, type UnitInput, unitKeys } from "@/records/units";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormFrame } from "@/ui/form/form-frame";
import { FormSelect } from "@/ui/form/form-select";

/**
 * The select shows the types in this order.
 */
const TYPES = (["VOLUME", "WEIGHT", "COUNT", "LENGTH"] satisfies UnitType[]).map((value) => ({
  value,
  label: UNIT_TYPE_LABELS[value],
}));

type UnitFormProps = {
  /** The unit to edit. Undefined for a new unit. */
  initialData?: Unit;
  onSave: (input: UnitInput) => Promise<unknown>;
};

export function UnitForm({ initialData, onSave }: UnitFormProps) {
  // `useState` takes these values only on the first render, so the form has to be mounted anew to
  // show another unit.
  const initial = {
    type: initialData?.type ?? "COUNT",
    typeLabel: initialData?.typeLabel ?? "",
    baseUnitLabel: initialData?.baseUnitLabel ?? "",
  };
  const [type, setType] = useState(initial.type);
  const [typeLabel, setTypeLabel] = useState(initial.typeLabel);
  const [baseUnitLabel, setBaseUnitLabel] = useState(initial.baseUnitLabel);
  // Trimmed both for saving and for the checks, so a label of spaces becomes "" and counts as
  // missing.
  const input = { type, typeLabel: typeLabel.trim(), baseUnitLabel: baseUnitLabel.trim() };

  // For an existing unit the raw texts are compared, so even an added space is a change. A new
  // unit is changed once its type is no longer "COUNT" or a label holds more than spaces.
  const isChanged =
    type !== initial.type ||
    (initialData
      ? typeLabel !== initial.typeLabel || baseUnitLabel !== initial.baseUnitLabel
      : Boolean(input.typeLabel || input.baseUnitLabel));

  return (
    <FormFrame
      title={initialData ? "ویرایش واحد" : "واحد جدید"}
      closeLabel="بستن فرم واحد"
      saveLabel="ذخیره واحد"
      isChanged={isChanged}
      leaveText="آیا می‌خواهید بدون ذخیره خارج شوید؟"
      problem={
        (!input.typeLabel && "لطفاً برچسب نوع واحد را وارد کنید") ||
        (!input.baseUnitLabel && "لطفاً برچسب واحد پایه را وارد کنید")
      }
      save={() => onSave(input)}
      listsKey={unitKeys.lists()}
      failureLog="Form save error:"
    >
      <FormCard>
        <FormField
          label="برچسب نوع واحد"
          required
          placeholder="مثال: تعدادی"
          value={typeLabel}
          onChangeText={setTypeLabel}
        />
        <FormSelect label="نوع واحد" required options={TYPES} value={type} onChange={setType} />
        <FormField
          label="برچسب واحد پایه"
          required
          placeholder="مثال: عدد"
          value={baseUnitLabel}
          onChangeText={setBaseUnitLabel}
        />
      </FormCard>
    </FormFrame>
  );
}
