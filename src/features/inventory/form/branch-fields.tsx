/*
 * Renders the branch part of the inventory document form. Unless the branch hook reports "ready",
 * a notice with retry and create actions takes the place of the fields. Once ready, the first
 * field sets the branch, and a transfer adds a second one for the destination. Both report choices
 * through callbacks and keep no selection here, so what they show changes only when the parent
 * passes an updated `document`.
 */
import { View } from "react-native";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { BranchSelectField } from "./branch-select-field";
import type { InventoryDocumentDraft } from "./document-draft";
import type { useDocumentBranch } from "./use-document-branch";

type BranchFieldsProps = {
  branch: ReturnType<typeof useDocumentBranch>;
  document: InventoryDocumentDraft;
  /**
   * Receives null only from the link that drops a branch that is no longer available; the select
   * field passes a number.
   */
  onBranchChange: (branchId: number | null) => void;
  onTargetChange: (branchId: number | null) => void;
  onCreateBranch: () => void;
};

/** Lets the user select the branch whose stock changes and, for a transfer, the branch that receives the stock. */
export function BranchFields(props: BranchFieldsProps) {
  const { branch, document, onBranchChange, onTargetChange, onCreateBranch } = props;
  const { branches, state } = branch;
  if (state !== "ready") {
    return (
      <OperationalBranchNotice state={state} onRetry={branch.retryBranches} onCreateBranch={onCreateBranch} />
    );
  }
  // With branches 1 and 2 and `branchId` 1, a transfer offers only branch 2 as its destination, so
  // stock cannot be sent to the branch it leaves. With a single branch nothing would remain to
  // choose, so a text replaces the second field.
  const isTransfer = document.documentType === "TRANSFER";
  return (
    <>
      <View className="gap-1.5">
        <BranchSelectField
          label={isTransfer ? "از شعبه" : "شعبه"}
          branches={branches}
          value={document.branchId}
          onChange={onBranchChange}
          placeholder="انتخاب شعبه"
        />
        <Text className="text-[12px] text-muted-foreground">
          {isTransfer ? "کالا از موجودی این شعبه کم می‌شود." : "موجودی همین شعبه تغییر می‌کند."}
        </Text>
      </View>
      {branch.isRecordedGone ? (
        <View className="rounded-xl border border-border bg-surface-secondary px-3 pt-2.5">
          <Text className="text-[13px]">شعبه‌ای که این سند برایش نوشته شده بود دیگر در دسترس نیست.</Text>
          <TextLink label="کنار گذاشتن شعبه قبلی" onPress={() => onBranchChange(null)} />
        </View>
      ) : null}
      {isTransfer && branches.length === 1 ? (
        <Text className="text-[13px]">برای انتقال کالا، شعبهٔ دیگری لازم است.</Text>
      ) : isTransfer ? (
        <BranchSelectField
          label="به شعبه"
          branches={branches.filter(({ id }) => id !== document.branchId)}
          value={document.targetBranchId}
          onChange={onTargetChange}
          placeholder="انتخاب شعبه مقصد"
        />
      ) : null}
    </>
  );
}
