import { Camera } from "expo-camera";
import { useEffect, useState } from "react";
import { onForeground } from "@/core/on-foreground";

type Verdict = "granted" | "denied";

/** A pane that opens later in the same run need not ask first. */
let lastVerdict: Verdict | null = null;

async function askForCamera(): Promise<Verdict> {
  try {
    const known = await Camera.getCameraPermissionsAsync();
    const answer = known.granted || !known.canAskAgain ? known : await Camera.requestCameraPermissionsAsync();
    return answer.granted ? "granted" : "denied";
  } catch {
    return "denied";
  }
}

export function useCameraPermission(): Verdict | "pending" {
  const [verdict, setVerdict] = useState(lastVerdict);

  useEffect(() => {
    let isOpen = true;
    const take = (next: Verdict) => {
      if (!isOpen) return;
      lastVerdict = next;
      setVerdict(next);
    };
    void askForCamera().then(take);
    // The user may come back from the system's settings.
    const stopForeground = onForeground(async () => {
      try {
        take((await Camera.getCameraPermissionsAsync()).granted ? "granted" : "denied");
      } catch {}
    });
    return () => {
      isOpen = false;
      stopForeground();
    };
  }, []);

  return verdict ?? "pending";
}
