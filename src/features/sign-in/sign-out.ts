import { router } from "expo-router";
import { useAuthStore } from "@/core/session/auth-store";
import { Toast } from "@/ui/toast";
import { notices } from "./notices";

const SLOW_MS = 700;

/** Signs out. On a slow connection, removing this phone from the server takes some seconds: a toast says so. */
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

/** Signs out, or shows an error. Screens that can open unfinished card-terminal work use `leaveAccount` instead. */
export async function signOut() {
  try {
    await leaveAccount();
    router.replace("/onboarding");
  } catch {
    notices.failed("خروج از حساب انجام نشد. دوباره تلاش کنید.");
  }
}
