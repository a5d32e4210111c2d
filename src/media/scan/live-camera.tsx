import { type BarcodeType, CameraView } from "expo-camera";
import { Platform, StyleSheet } from "react-native";
import { useCameraPause } from "./use-camera-pause";
import type { CameraRead } from "./use-camera-reads";

export type LiveCameraProps = {
  isActive: boolean;
  torch: boolean;
  types: readonly BarcodeType[];
  onRead: (read: CameraRead) => void;
  /** Called each time that the camera has opened, on iPhones only the first time. */
  onStart?: () => void;
  /** "on" focuses once and then locks the focus. Otherwise, and always on Android, the camera keeps focusing. */
  autofocus?: "on" | "off";
};

/** The live camera picture. While `isActive` is false, phones turn the camera off; browsers only stop scanning. */
export function LiveCamera({ isActive, torch, types, onRead, onStart, autofocus }: LiveCameraProps) {
  const camera = useCameraPause(isActive);
  return (
    <CameraView
      ref={camera}
      style={StyleSheet.absoluteFill}
      facing="back"
      // With "on", Android would focus on a corner of the picture.
      autofocus={Platform.OS === "android" ? undefined : autofocus}
      active={isActive}
      enableTorch={torch}
      barcodeScannerSettings={{ barcodeTypes: [...types] }}
      onCameraReady={onStart}
      onBarcodeScanned={isActive ? onRead : undefined}
    />
  );
}
