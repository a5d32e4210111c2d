/*
 * Connects the unit form to the server: one screen creates a unit, the other loads the unit named
 * by the route and updates it.
 */
import { useLocalSearchParams } from "expo-router";
import { useCreateUnit, useUnit, useUpdateUnit } from "@/records/units";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { UnitForm } from "./unit-form";

export function CreateUnit() {
  const create = useCreateUnit();
  return <UnitForm onSave={create.mutateAsync} />;
}

export function EditUnit() {
  const { unitId } = useLocalSearchParams<{ unitId?: string }>();
  // A missing id is parsed as "" and gives `NaN`, while "12" gives 12.
  const unit = useUnit(Number.parseInt(unitId ?? "", 10));
  const update = useUpdateUnit();
  // `filled` passes on the record that filled the form, next to the edited values.
  return (
    <RecordToEdit
      query={unit}
      title="ویرایش واحد"
      closeLabel="بستن فرم واحد"
      failedTitle="خطا در بارگذاری واحد"
    >
      {(record) => (
        <UnitForm initialData={record} onSave={(input) => update.mutateAsync({ filled: record, ...input })} />
      )}
    </RecordToEdit>
  );
}
