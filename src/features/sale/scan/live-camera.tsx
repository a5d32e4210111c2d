import { type BarcodeType, CameraView } from "expo-camera";
import { useEffect, useRef } from "react";
import { Platform, StyleSheet } from "react-native";
import type { CameraRead } from "./use-camera-reads";

export type LiveCameraProps = {
  isActive: boolean;
  torch: boolean;
  types: readonly BarcodeType[];
  onRead: (read: CameraRead) => void;
  /** "on" focuses once and keeps that; "off" follows what is shown. */
  autofocus?: "on" | "off";
};

/** The live picture. While it is not active the camera is off. */
export function LiveCamera({ isActive, torch, types, onRead, autofocus = "on" }: LiveCameraProps) {
  const camera = useRef<CameraView>(null);
  const wasActive = useRef(true);

  useEffect(() => {
    // Android knows no `active`.
    if (Platform.OS !== "android" || isActive === wasActive.current) return;
    wasActive.current = isActive;
    const change = isActive ? camera.current?.resumePreview() : camera.current?.pausePreview();
    change?.catch(() => {});
  }, [isActive]);

  return (
    <CameraView
      ref={camera}
      style={StyleSheet.absoluteFill}
      facing="back"
      autofocus={autofocus}
      active={isActive}
      enableTorch={torch}
      barcodeScannerSettings={{ barcodeTypes: [...types] }}
      onBarcodeScanned={isActive ? onRead : undefined}
    />
  );
}
