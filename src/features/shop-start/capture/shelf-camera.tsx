import { CameraView } from "expo-camera";
import { type Ref, useEffect, useImperativeHandle, useRef } from "react";
import { Platform, StyleSheet } from "react-native";

export type TakenPhoto = { uri: string; width: number; height: number };
export type ShelfCameraHandle = { takePhoto: () => Promise<TakenPhoto | undefined> };

type ShelfCameraProps = {
  ref: Ref<ShelfCameraHandle>;
  isRunning: boolean;
  onReady: () => void;
  onFail: () => void;
};

/** The live picture of the shelf. */
export function ShelfCamera({ ref, isRunning, onReady, onFail }: ShelfCameraProps) {
  const view = useRef<CameraView>(null);
  const wasRunning = useRef(true);

  useImperativeHandle(ref, () => ({
    takePhoto: async () => view.current?.takePictureAsync({ quality: 0.85, exif: false }),
  }));
  useEffect(() => {
    // Android knows no `active`.
    if (Platform.OS !== "android" || isRunning === wasRunning.current) return;
    wasRunning.current = isRunning;
    const change = isRunning ? view.current?.resumePreview() : view.current?.pausePreview();
    change?.catch(() => {});
  }, [isRunning]);

  return (
    <CameraView
      ref={view}
      style={StyleSheet.absoluteFill}
      facing="back"
      autofocus="on"
      active={isRunning}
      onCameraReady={onReady}
      onMountError={onFail}
    />
  );
}
