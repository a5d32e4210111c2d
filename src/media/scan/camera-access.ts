import { Camera } from "expo-camera";
import { useCallback, useEffect, useState } from "react";
import { onForeground } from "@/core/on-foreground";
import { useIsHere } from "@/ui/use-is-here";

/** "blocked": only the system's settings can change it. */
export type CameraAccess = "granted" | "ask" | "blocked" | "unavailable";

async function readCameraAccess(ask: boolean): Promise<CameraAccess> {
  try {
    let answer = await Camera.getCameraPermissionsAsync();
    // Android says that it cannot ask again when its question was merely sent away.
    if (!answer.granted && ask) answer = await Camera.requestCameraPermissionsAsync();
    if (answer.granted) return "granted";
    return answer.canAskAgain ? "ask" : "blocked";
  } catch {
    return "unavailable";
  }
}

/** A screen that opens later in the same run need not wait for the phone's answer. */
let lastAccess: CameraAccess | "pending" = "pending";

/** Asks once by itself, and looks again whenever the user comes back to the app. */
export function useCameraAccess() {
  const [access, setAccess] = useState(lastAccess);
  const isHere = useIsHere();

  const read = useCallback(
    async (ask: boolean) => {
      lastAccess = await readCameraAccess(ask);
      if (isHere()) setAccess(lastAccess);
    },
    [isHere],
  );

  useEffect(() => {
    void read(true);
    return onForeground(() => void read(false));
  }, [read]);

  return {
    access,
    ask: () => read(true),
    markUnavailable: () => setAccess("unavailable"),
  };
}
