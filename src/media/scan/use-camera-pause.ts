import type { CameraView } from "expo-camera";
import { useEffect, useRef } from "react";
import { Platform } from "react-native";

/** Returns the `ref` for a `CameraView`. Android ignores its `active` prop, so this hook pauses the preview there. */
export function useCameraPause(isActive: boolean) {
  const camera = useRef<CameraView>(null);
  const wasActive = useRef(true);

  useEffect(() => {
    if (Platform.OS !== "android" || isActive === wasActive.current) return;
    wasActive.current = isActive;
    const change = isActive ? camera.current?.resumePreview() : camera.current?.pausePreview();
    change?.catch(() => {});
  }, [isActive]);

  return camera;
}
