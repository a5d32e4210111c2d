import { useEffect, useRef } from "react";
import { useAuth } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";

const RETRY_PAUSE_MS = 5000;
const MAX_ATTEMPTS = 5;

/**
 * While the sheet is open, loads the user's businesses if they are not loaded yet. Gives up after `MAX_ATTEMPTS`, for
 * example if the phone is offline.
 */
export function useBusinessList(isOpen: boolean) {
  const { token } = useAuth();
  const { isLoaded, isLoading, loadBusinesses } = useBusinessStore();
  const attempts = useRef(0);
  useEffect(() => {
    if (!isOpen) attempts.current = 0;
    if (!isOpen || !token || isLoaded || isLoading || attempts.current >= MAX_ATTEMPTS) return;
    const timer = setTimeout(
      () => {
        attempts.current += 1;
        void loadBusinesses(token);
      },
      attempts.current > 0 ? RETRY_PAUSE_MS : 0,
    );
    return () => clearTimeout(timer);
  }, [isOpen, token, isLoaded, isLoading, loadBusinesses]);
}
