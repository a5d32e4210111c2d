/*
 * Tracks whether the camera may be used and whether the app is in the foreground. The permission
 * is read on mounting, on each return to the app and on request, and the answer becomes one of the
 * `CameraAccess` states.
 */
import { Camera } from "expo-camera";
import { useCallback, useEffect, useState } from "react";
import { AppState } from "react-native";
import { useIsHere } from "@/ui/use-is-here";

/** "blocked": only the system's settings can change it. */
export type CameraAccess = "granted" | "ask" | "blocked" | "unavailable";

export async function readCameraAccess(ask: boolean): Promise<CameraAccess> {
  try {
    let answer = await Camera.getCameraPermissionsAsync();
    // The system's dialog opens only if the caller wants it and the system still allows asking.
    if (!answer.granted && answer.canAskAgain && ask) answer = await Camera.requestCameraPermissionsAsync();
    if (answer.granted) return "granted";
    return answer.canAskAgain ? "ask" : "blocked";
  } catch {
    return "unavailable";
  }
}

/** Asks once by itself, and looks again whenever the user comes back to the app. */
export function useCameraAccess() {
  const [access, setAccess] = useState<CameraAccess | "pending">("pending");
  const [isAppActive, setAppActive] = useState(AppState.currentState === "active");
  const isHere = useIsHere();

  const read = useCallback(
    async (ask: boolean) => {
      const answer = await readCameraAccess(ask);
      if (isHere()) setAccess(answer);
    },
    [isHere],
  );

  useEffect(() => {
    void read(true);
    const listener = AppState.addEventListener("change", (state) => {
      setAppActive(state === "active");
      // Reads without asking: the dialog can itself make the app inactive, so asking here could
      // reopen it right after a refusal.
      if (state === "active") void read(false);
    });
    return () => listener.remove();
  }, [read]);

  return {
    access,
    isAppActive,
    ask: () => read(true),
    markUnavailable: () => setAccess("unavailable"),
  };
}
