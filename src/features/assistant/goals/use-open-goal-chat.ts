/*
 * Asks the server for the chat that belongs to a goal code and then navigates to it, with one
 * submit wrapper around both steps and failures shown as a toast.
 */
import { router } from "expo-router";
import { useCallback } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { goalChatApi } from "./api";

/** Returns a function that opens the guided chat of a goal. */
export function useOpenGoalChat(): (code: string) => Promise<void> {
  const { submit } = useSubmitOnce(async (code: string) => {
    haptic.impact();
    try {
      const { chatId } = await goalChatApi.open(code);
      router.push(`/chat/${chatId}`);
    } catch (error) {
      Toast.show({ type: "error", text1: getUserFacingErrorMessage(error) });
    }
  });
  // `void` drops whatever `submit` resolves to, which leaves callers a plain `Promise<void>`.
  return useCallback(async (code) => void (await submit(code)), [submit]);
}
