import { useRef, useState } from "react";
import { Keyboard } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { haptic } from "@/ui/haptic";
import type { KeyboardAwareScrollViewRef } from "@/ui/keyboard";

export const SUPPLIERS_ROUTE = "/(tabs)/manage?type=suppliers";

type Action = "save" | "delete" | "restore" | "activate" | "deactivate";

const FAILED: Record<Action, string> = {
  save: "ذخیره تامین‌کننده انجام نشد. دوباره تلاش کنید.",
  delete: "حذف تامین‌کننده انجام نشد. دوباره تلاش کنید.",
  restore: "بازگردانی تامین‌کننده انجام نشد. دوباره تلاش کنید.",
  activate: "فعال‌کردن تامین‌کننده انجام نشد. دوباره تلاش کنید.",
  deactivate: "غیرفعال‌کردن تامین‌کننده انجام نشد. دوباره تلاش کنید.",
};

/**
 * Returns `run`, which runs one action at a time, the state of that action, and a ref for the form's scroll view. After
 * a successful save or deletion, `run` calls `finish` to close the form, and ignores all further calls.
 */
export function useSupplierActions(finish: () => void) {
  const scroller = useRef<KeyboardAwareScrollViewRef>(null);
  // A ref, since a second tap can come before the next render.
  const isBusy = useRef(false);
  const [running, setRunning] = useState<Action | null>(null);
  const [failure, setFailure] = useState<string | null>(null);

  const run = async (action: Action, request: () => Promise<unknown>) => {
    if (isBusy.current) return;
    isBusy.current = true;
    setRunning(action);
    setFailure(null);
    const finishes = action === "save" || action === "delete";
    if (finishes) Keyboard.dismiss();
    else haptic.impact();
    try {
      await request();
      if (finishes) return finish();
      haptic.success();
    } catch (error) {
      if (!finishes) haptic.error();
      setFailure(getUserFacingErrorMessage(error, FAILED[action]));
      if (action !== "restore") scroller.current?.scrollTo({ y: 0, animated: true });
    }
    isBusy.current = false;
    setRunning(null);
  };
  return { run, running, failure, scroller };
}

export type SupplierActions = ReturnType<typeof useSupplierActions>;
