import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { BlockError } from "./block-card";
import { useBlockAnswer } from "./use-block-answer";

type BlockSheetEndProps = {
  block: { id: string; props: { submitLabel: string; skipLabel?: string } };
  chatId: number;
  onSubmit: () => void;
};

/** The footer of a block's sheet: the buttons that submit or skip the block, and the error. */
export function BlockSheetEnd({ block: { id, props }, chatId, onSubmit }: BlockSheetEndProps) {
  const { isSubmitting, error, skip } = useBlockAnswer(id, chatId);
  return (
    <SheetFooterActions
      primaryLabel={props.submitLabel}
      onPrimaryPress={onSubmit}
      isSaving={isSubmitting}
      secondaryLabel={props.skipLabel}
      onSecondaryPress={skip}
    >
      <BlockError message={error} />
    </SheetFooterActions>
  );
}
