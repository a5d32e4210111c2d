import { useEffect, useRef } from "react";
import { LiveCamera, type LiveCameraProps } from "./live-camera";
import type { CameraRead } from "./use-camera-reads";

declare global {
  /** Set before the page loads by a test that has no goods to hold before a camera: its "read" events are the reads. */
  var testCamera: EventTarget | undefined;
}

export function ScanCamera(props: LiveCameraProps) {
  const camera = globalThis.testCamera;
  if (camera) return <TestCamera camera={camera} {...props} />;
  // A browser that cannot read codes itself would load a program for it from elsewhere.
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
