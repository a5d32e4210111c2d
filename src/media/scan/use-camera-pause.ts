import type { CameraView } from "expo-camera";
import { useEffect, useRef } from "react";
import { Platform } from "react-native";

/** For the `ref` of a live picture: Android knows no `active`, so there the picture is stopped by hand. */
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
