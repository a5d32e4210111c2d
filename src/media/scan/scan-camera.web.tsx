import { useEffect, useRef } from "react";
import { LiveCamera, type LiveCameraProps } from "./live-camera";
import type { CameraRead } from "./use-camera-reads";

declare global {
  /** Replaces the camera in browser tests, which set it before the page loads. Its "read" events simulate barcodes. */
  var testCamera: EventTarget | undefined;
}

export function ScanCamera(props: LiveCameraProps) {
  const camera = globalThis.testCamera;
  if (camera) return <TestCamera camera={camera} {...props} />;
  // Without `BarcodeDetector`, scan nothing, because `CameraView` would download a replacement from another server.
  return <LiveCamera {...props} types={"BarcodeDetector" in globalThis ? props.types : []} />;
}

function TestCamera({ camera, isActive, onRead }: LiveCameraProps & { camera: EventTarget }) {
  const latest = useRef(onRead);
  useEffect(() => {
    latest.current = onRead;
  });
  useEffect(() => {
    if (!isActive) return;
    const take = (event: Event) => latest.current((event as CustomEvent<CameraRead>).detail);
    camera.addEventListener("read", take);
    return () => camera.removeEventListener("read", take);
  }, [camera, isActive]);
  return null;
}
