/*
 * Asks for confirmation, then leaves the account and moves on to onboarding, or explains the
 * failure and opens the pending payments.
 */
import { useRouter } from "expo-router";
import { replaceWithOnboarding } from "@/core/navigation/landing";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { leaveAccount } from "@/features/sign-in/sign-out";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import { Toast } from "@/ui/toast";

type SignOutDialogProps = { open: boolean; onOpenChange: (open: boolean) => void };

export function SignOutDialog(props: SignOutDialogProps) {
  const router = useRouter();
  const signOut = async () => {
    try {
      // The move to onboarding waits for this call, so it happens only once the account has been
      // left.
      await leaveAccount();
    } catch (error) {
      // The usual cause is an unfinished card payment, so open the screen where the user can resolve it.
      Toast.show({ type: "info", text1: terminalErrorMessage(error) });
      router.push("/bank-terminals/pending");
      // Without this return, the code would go on to onboarding and take the user away from the
      // screen that was just opened.
      return;
    }
    replaceWithOnboarding("index");
  };
  return (
    <ConfirmDialog
      {...props}
      title="خروج از حساب"
      description="آیا مطمئن هستید که می‌خواهید خارج شوید؟"
      confirmLabel="خروج"
      cancelLabel="انصراف"
      confirmTone="danger"
      onConfirm={() => void signOut()}
    />
  );
}
