import { type QueryKey, useQueryClient } from "@tanstack/react-query";
import { useNavigation } from "expo-router";
import { type ComponentProps, useRef, useState } from "react";
import { logError } from "@/core/log";
import { refreshed } from "@/core/refreshed";
import { ConfirmDialog } from "../confirm-dialog";
import { useToast } from "../toast";
import { FormPage } from "./form-page";
import { useFormExit } from "./use-form-exit";

type FormFrameProps = Omit<ComponentProps<typeof FormPage>, "onSave" | "isSaving" | "leave"> & {
  /** What keeps the form from being saved, in the user's words. */
  problem?: string;
  /** Has told the user of its failure when it rejects. */
  save: () => Promise<unknown>;
  /** The lists that the user returns to, unless saving refreshes them: they are fresh before the form closes. */
  listsKey?: QueryKey;
  /** What the console says of a failed save. */
  failureLog: string;
  leaveAfterMs?: number;
};

/** A full-screen form for one record: it closes once it is saved, and keeps what was typed until then. */
export function FormFrame({
  problem,
  save,
  listsKey,
  failureLog,
  leaveAfterMs = 0,
  ...page
}: FormFrameProps) {
  const [asksToLeave, setAsksToLeave] = useState(false);
  const exit = useFormExit({ isUnsaved: page.isChanged, ask: () => setAsksToLeave(true) });
  const navigation = useNavigation();
  const client = useQueryClient();
  const toast = useToast();
  const [isSaving, setIsSaving] = useState(false);
  // Two presses can come before the next drawing.
  const isBusy = useRef(false);
  const setBusy = (busy: boolean) => {
    isBusy.current = busy;
    setIsSaving(busy);
  };

  const pressSave = async () => {
    if (isBusy.current) return;
    if (problem) {
      toast.show({ type: "error", text1: "خطا", text2: problem });
      return;
    }
    setBusy(true);
    try {
      await save();
      if (listsKey) await refreshed([client.refetchQueries({ queryKey: listsKey })]);
    } catch (error) {
      logError(failureLog, error);
      setBusy(false);
      return;
    }
    setTimeout(() => {
      // The user may have left already, or gone on to another screen.
      if (navigation.isFocused()) exit.finish();
      else setBusy(false);
    }, leaveAfterMs);
  };

  return (
    <>
      <FormPage {...page} isChanged={false} leave={exit.close} isSaving={isSaving} onSave={pressSave} />
      <ConfirmDialog
        open={asksToLeave}
        onOpenChange={setAsksToLeave}
        title="خروج از صفحه"
        description={page.leaveText}
        onConfirm={exit.leave}
      />
    </>
  );
}
