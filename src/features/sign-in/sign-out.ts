import { router } from "expo-router";
import { useAuthStore } from "@/core/session/auth-store";
import { Toast } from "@/ui/toast";
import { notices } from "./notices";

const SLOW_MS = 700;

/**
 * Signs out. The phone is first unregistered on the server. If that takes longer than `SLOW_MS`, a toast is shown
 * meanwhile.
 */
export async function leaveAccount() {
  let notice: string | undefined;
  const timer = setTimeout(() => {
    notice = Toast.show({ type: "info", text1: "در حال خروج از حساب…" });
  }, SLOW_MS);
  await useAuthStore
    .getState()
    .logout()
    .finally(() => {
      clearTimeout(timer);
      if (notice) Toast.hide(notice);
    });
}

/**
 * Signs out and opens the sign-in screen, or shows an error. `SignOutDialog` calls `leaveAccount` instead, to open the
 * unfinished card payments that may have prevented the sign-out.
 */
export async function signOut() {
  try {
    await leaveAccount();
    router.replace("/onboarding");
  } catch {
    notices.failed("خروج از حساب انجام نشد. دوباره تلاش کنید.");
  }
}
