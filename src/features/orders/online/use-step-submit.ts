import type { Reply } from "@/core/http/reply";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";

export type StepSheet = { isOpen: boolean; onOpenChange: (isOpen: boolean) => void };

type StepSubmit = StepSheet & {
  send: () => Promise<Reply<unknown>>;
  /** For a reply without words of its own. */
  doneText: string;
  failedText: string;
  onFailed?: (failure: unknown) => void;
  /** It took something away. */
  isDestructive?: boolean;
};

/** Sends what a sheet asks for, says that it is done and closes the sheet; a failure stays in the sheet. */
export function useStepSubmit({ doneText, isDestructive = false, ...request }: StepSubmit) {
  return useSheetSubmit({
    ...request,
    onDone: ({ message }, sheet) => {
      if (isDestructive) haptic.warning();
      else haptic.success();
      Toast.show({ type: "success", text1: "انجام شد", text2: message || doneText });
      sheet.close();
    },
  });
}
