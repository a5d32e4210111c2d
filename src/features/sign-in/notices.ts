/*
 * Gives the sign-in screens one place for their toasts, with fixed titles for success and sent
 * codes.
 */
import { showFailure, Toast } from "@/ui/toast";

/** The toasts of the sign-in screens. */
export const notices = {
  failed: (text: string) => showFailure(text),
  done: (text: string) => void Toast.show({ type: "success", text1: "موفق", text2: text }),
  codeSent: (text: string) => void Toast.show({ type: "info", text1: "کد تایید", text2: text }),
};
