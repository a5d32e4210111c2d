/*
 * While the user is signed in, has `checkSessionBusiness` run through `onForeground`, whose return
 * value serves as the effect's cleanup.
 */
import { useEffect } from "react";
import { onForeground } from "@/core/on-foreground";
import { useAuth } from "@/core/session/auth-store";
import { checkSessionBusiness } from "./landing-decision";

export function useShopStartSessionSync() {
  const { isAuthenticated } = useAuth();
  useEffect(() => {
    if (isAuthenticated) return onForeground(checkSessionBusiness);
  }, [isAuthenticated]);
}
