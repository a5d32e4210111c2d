import { useRouter } from "expo-router";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { RecordFieldGroup } from "../../kit/record-field-group";
import type { PurchaseFormState } from "./use-purchase-form";

type PurchaseBranchFieldProps = {
  branch: PurchaseFormState["branch"];
  onChoose: (branchId: number) => void;
  error?: string;
  disabled: boolean;
};

/**
 * Lets the user choose the branch that receives the products, or explains why there is none to choose. Hidden if the
 * shop has only one branch.
 */
export function PurchaseBranchField({ branch, onChoose, error, disabled }: PurchaseBranchFieldProps) {
  const router = useRouter();
  const { branches, branchId, state, retryBranches } = branch;
  if (state !== "ready") {
    return (
      <OperationalBranchNotice
        state={state}
        onRetry={retryBranches}
        onCreateBranch={() => router.push("/branch")}
      />
    );
  }
  if (branches.length === 1) return null;
  return (
    <RecordFieldGroup label="شعبه" error={error}>
      <RecordChoiceChips
        options={branches.map(({ id, name }) => ({ value: id, label: name }))}
        value={branchId}
        onChange={onChoose}
        accessibilityLabel="شعبه"
        disabled={disabled}
      />
    </RecordFieldGroup>
  );
}
