import { useEffect } from "react";
import { AppState } from "react-native";
import { useAuth } from "@/core/session/auth-store";
import { checkSessionBusiness } from "./landing-decision";

export function useShopStartSessionSync() {
  const { isAuthenticated } = useAuth();
  useEffect(() => {
    if (!isAuthenticated) return;
    const subscription = AppState.addEventListener("change", (state) => {
      if (state === "active") void checkSessionBusiness();
    });
    return () => subscription.remove();
  }, [isAuthenticated]);
}
