import { type QueryKey, useQueryClient } from "@tanstack/react-query";
import { type ComponentProps, useRef, useState } from "react";
import { logError } from "@/core/log";
import { refreshed } from "@/core/refreshed";
import { Toast } from "../toast";
import { FormPage } from "./form-page";
import { useFormExit } from "./use-form-exit";

type FormFrameProps = Omit<ComponentProps<typeof FormPage>, "onSave" | "isSaving" | "exit"> & {
  isChanged: boolean;
  /** Replaces the default text of the question whether to leave without saving. */
  leaveText?: string;
  /** Why the form cannot be saved, shown when the user tries to save; false if it can. */
  problem: string | false;
  /** Must show the user any error itself before it rejects: the form only logs the error. */
  save: () => Promise<unknown>;
  /** Query key of the lists that the user returns to, refetched before the form closes. Omit it if `save` does that. */
  listsKey?: QueryKey;
  /** The log message for a failed save. */
  failureLog: string;
  leaveAfterMs?: number;
};

/** A full-screen form for one record. It closes after a successful save; if saving fails, it keeps what was typed. */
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
  /** Once true, leaving the form loses nothing, even while the lists are still being refetched. */
  const [isSaved, setIsSaved] = useState(false);
  const exit = useFormExit({
    isUnsaved: isChanged && !isSaved,
    words: leaveText ? { description: leaveText } : {},
  });
  // A ref, since a second press can come before the next render.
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
