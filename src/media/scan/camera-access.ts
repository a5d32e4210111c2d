import { Camera } from "expo-camera";
import { useCallback, useEffect, useState } from "react";
import { onForeground } from "@/core/on-foreground";
import { useIsMounted } from "@/ui/use-is-mounted";

/** "blocked": the phone says that only its settings can grant access. On Android, also after a dismissed dialog. */
export type CameraAccess = "granted" | "ask" | "blocked" | "unavailable";

async function readCameraAccess(ask: boolean): Promise<CameraAccess> {
  try {
    let answer = await Camera.getCameraPermissionsAsync();
    // Do not check `canAskAgain` first, because Android reports false even if the user only dismissed its dialog.
    if (!answer.granted && ask) answer = await Camera.requestCameraPermissionsAsync();
    if (answer.granted) return "granted";
    return answer.canAskAgain ? "ask" : "blocked";
  } catch {
    return "unavailable";
  }
}

/** The last known access, so that screens opened later need not wait for the system's answer. */
let lastAccess: CameraAccess | "pending" = "pending";

/** Requests camera access on mount, and checks it again whenever the app returns to the foreground. */
export function useCameraAccess() {
  const [access, setAccess] = useState(lastAccess);
  const isMounted = useIsMounted();

  const read = useCallback(
    async (ask: boolean) => {
      lastAccess = await readCameraAccess(ask);
      if (isMounted()) setAccess(lastAccess);
    },
    [isMounted],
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
