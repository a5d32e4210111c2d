import { router } from "expo-router";
import { useAuthStore } from "@/core/session/auth-store";
import { Toast } from "@/ui/toast";

/** From where no other screen can help: card-terminal work that is still open may forbid it. */
export async function signOut() {
  try {
    await useAuthStore.getState().logout();
    router.replace("/onboarding");
  } catch {
    Toast.show({ type: "error", text1: "خروج از حساب انجام نشد. دوباره تلاش کنید." });
  }
}
