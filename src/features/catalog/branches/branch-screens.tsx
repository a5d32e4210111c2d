/*
 * Connects the branch form to the create and update requests. For an edit, the form is rendered by
 * a callback that receives the loaded record, which is also sent along with the update as
 * `filled`.
 */
import { useLocalSearchParams } from "expo-router";
import { useBranch, useCreateBranch, useUpdateBranch } from "@/records/branches/api";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { BranchForm } from "./branch-form";

export function CreateBranch() {
  const create = useCreateBranch();
  return <BranchForm onSave={create.mutateAsync} />;
}

export function EditBranch() {
  const { branchId } = useLocalSearchParams<{ branchId?: string }>();
  // Without a `branchId` in the route, the empty string parses to NaN and not to a usable id.
  const branch = useBranch(Number.parseInt(branchId ?? "", 10));
  const update = useUpdateBranch();
  return (
    <RecordToEdit query={branch} title="ویرایش شعبه" closeLabel="بستن فرم" failedTitle="خطا در بارگذاری شعبه">
      {(record) => (
        <BranchForm
          initialData={record}
          onSave={(input) => update.mutateAsync({ filled: record, ...input })}
        />
      )}
    </RecordToEdit>
  );
}
