import { router } from "expo-router";
import { useAuthStore } from "@/core/session/auth-store";
import { Toast } from "@/ui/toast";
import { notices } from "./notices";

const SLOW_MS = 700;

/** On a slow line the server takes some seconds to forget this phone. */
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

/** From where no other screen can help: card-terminal work that is still open may forbid it. */
export async function signOut() {
  try {
    await leaveAccount();
    router.replace("/onboarding");
  } catch {
    notices.failed("خروج از حساب انجام نشد. دوباره تلاش کنید.");
  }
}
