import { useMemo } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useToast } from "@/ui/toast";

/** The short notices of the sign-in screens. */
export function useNotices() {
  const toast = useToast();
  return useMemo(
    () => ({
      failed: (text: string) =>
        void toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(text) }),
      done: (text: string) => void toast.show({ type: "success", text1: "موفق", text2: text }),
      codeSent: (text: string) => void toast.show({ type: "info", text1: "کد تایید", text2: text }),
    }),
    [toast],
  );
}
