import { type QueryKey, useQueryClient } from "@tanstack/react-query";
import { type ComponentProps, useRef, useState } from "react";
import { logError } from "@/core/log";
import { refreshed } from "@/core/refreshed";
import { Toast } from "../toast";
import { FormPage } from "./form-page";
import { useFormExit } from "./use-form-exit";

type FormFrameProps = Omit<ComponentProps<typeof FormPage>, "onSave" | "isSaving" | "exit"> & {
  isChanged: boolean;
  /** Asks whether to leave a changed form, where the usual words do not fit. */
  leaveText?: string;
  /** What keeps the form from being saved. */
  problem: string | false;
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
  isChanged,
  leaveText,
  problem,
  save,
  listsKey,
  failureLog,
  leaveAfterMs = 0,
  ...page
}: FormFrameProps) {
  const client = useQueryClient();
  const [isSaving, setIsSaving] = useState(false);
  /** Nothing typed is lost any more, though the lists may still be on their way. */
  const [isSaved, setIsSaved] = useState(false);
  const exit = useFormExit({
    isUnsaved: isChanged && !isSaved,
    words: leaveText ? { description: leaveText } : {},
  });
  // Two presses can come before the next drawing.
  const isBusy = useRef(false);
  const setBusy = (busy: boolean) => {
    isBusy.current = busy;
    setIsSaving(busy);
  };

  const pressSave = async () => {
    if (isBusy.current) return;
    if (problem) return void Toast.show({ type: "error", text1: "خطا", text2: problem });
    setBusy(true);
    try {
      await save();
      setIsSaved(true);
      if (listsKey) await refreshed([client.refetchQueries({ queryKey: listsKey })]);
    } catch (error) {
      logError(failureLog, error);
      setBusy(false);
      return;
    }
    setTimeout(exit.finish, leaveAfterMs);
  };

  return <FormPage {...page} exit={exit} isSaving={isSaving} onSave={pressSave} />;
}
