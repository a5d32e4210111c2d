import { type BarcodeType, CameraView } from "expo-camera";
import { StyleSheet } from "react-native";
import { useCameraPause } from "./use-camera-pause";
import type { CameraRead } from "./use-camera-reads";

export type LiveCameraProps = {
  isActive: boolean;
  torch: boolean;
  types: readonly BarcodeType[];
  onRead: (read: CameraRead) => void;
  /** "on" focuses once and keeps that; otherwise the picture stays sharp. */
  autofocus?: "on" | "off";
};

/** The live picture. While it is not active the camera is off. */
export function LiveCamera({ isActive, torch, types, onRead, autofocus }: LiveCameraProps) {
  const camera = useCameraPause(isActive);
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
