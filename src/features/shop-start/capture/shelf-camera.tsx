/*
 * Wraps the expo-camera view so that its parent needs just a running flag, two callbacks and a
 * handle with one method.
 */
import { CameraView } from "expo-camera";
import { type Ref, useImperativeHandle } from "react";
import { StyleSheet } from "react-native";
import { useCameraPause } from "@/media/scan/use-camera-pause";

export type TakenPhoto = { uri: string; width: number; height: number };
export type ShelfCameraHandle = { takePhoto: () => Promise<TakenPhoto | undefined> };

type ShelfCameraProps = {
  ref: Ref<ShelfCameraHandle>;
  isRunning: boolean;
  onReady: () => void;
  onFail: () => void;
};

/** The camera preview. Its `ref` can take a photo. */
export function ShelfCamera({ ref, isRunning, onReady, onFail }: ShelfCameraProps) {
  const view = useCameraPause(isRunning);
  useImperativeHandle(ref, () => ({
    // Resolves to undefined when no view is mounted, and rejects when taking the photo fails.
    // `useShelfPhotos` handles both cases.
    takePhoto: async () => view.current?.takePictureAsync({ quality: 0.85, exif: false }),
  }));

  return (
    <CameraView
      ref={view}
      style={StyleSheet.absoluteFill}
      facing="back"
      active={isRunning}
      onCameraReady={onReady}
      onMountError={onFail}
    />
  );
}
