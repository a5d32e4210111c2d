import type { Reply } from "@/core/http/reply";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";

export type StepSheet = { isOpen: boolean; onOpenChange: (isOpen: boolean) => void };

type StepSubmit = StepSheet & {
  send: () => Promise<Reply<unknown>>;
  /** Shown if the reply has no message. */
  doneText: string;
  failedText: string;
  onFailed?: (failure: unknown) => void;
  /** True if the step cancels or rejects something: after a success, the phone then vibrates as for a warning. */
  isDestructive?: boolean;
};

/**
 * Returns `submit`, which sends the request of a sheet. After a success, it shows a toast and closes the sheet. After a
 * failure, it sets `error`, for the sheet to show.
 */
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
