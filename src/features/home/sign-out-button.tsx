/*
 * Draws a sign-out button that shows a loading state while logout runs and an error toast if it
 * fails.
 */
import LogOut from "lucide-react-native/icons/log-out";
import { useState } from "react";
import { useAuth } from "@/core/session/auth-store";
import { AppButton } from "@/ui/app-button";
import { useToast } from "@/ui/toast";

export function SignOutButton() {
  const { logout } = useAuth();
  const toast = useToast();
  const [isRunning, setIsRunning] = useState(false);
  const signOut = async () => {
    setIsRunning(true);
    try {
      await logout();
    } catch {
      toast.show({ type: "error", text1: "خروج از حساب انجام نشد. دوباره تلاش کنید." });
    } finally {
      // Runs after success and failure alike; otherwise a failed logout would leave the button
      // loading and block another try.
      setIsRunning(false);
    }
  };
  return (
    <AppButton
      variant="secondary"
      icon={LogOut}
      label="خروج از حساب"
      loading={isRunning}
      onPress={signOut}
      className="bg-surface"
    />
  );
}
