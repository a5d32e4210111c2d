import type { BarcodeScanningResult } from "expo-camera";
import { useCallback, useEffect, useRef, useState } from "react";
import { AppState } from "react-native";
import {
  type AimRect,
  type AimTrust,
  type CountedIn,
  createScanGate,
  type GateHint,
  type GateRead,
} from "@/domain/catalog/scan-gate";
import { type ClassifiedRead, classifyCameraRead, normalizeScannedCode } from "@/domain/catalog/scanned-code";

const HINT_MS = 1200;

/**
 * A phone may report code positions that do not match its preview. So codes outside the aim box are ignored only after
 * a code was read inside it. Shared by all panes, because the positions match in all panes of a phone or in none.
 */
const aimTrust: AimTrust = { trusted: false };

export type CameraRead = Pick<BarcodeScanningResult, "type" | "data"> &
  Partial<Pick<BarcodeScanningResult, "bounds" | "cornerPoints">>;

type CameraReadsOptions = {
  isActive: boolean;
  /** "any" also accepts codes that cannot be product codes. */
  accept: "product" | "any";
  onScanned: (code: string) => void;
  /**
   * If a counted code stays in view, the user is told to move it away before scanning it again. A code that was not
   * counted is scanned again after a pause. Without this function, there is no hint, and no code is scanned again.
   */
  countedIn?: (code: string) => CountedIn;
};

/** Turns the camera's continuous reads into single scans. `hint` says why a code in view is not scanned. */
export function useCameraReads({ isActive, accept, onScanned, countedIn }: CameraReadsOptions) {
  const aimRect = useRef<AimRect | null>(null);
  const [gate] = useState(() => createScanGate({ getAimRect: () => aimRect.current, aimTrust }));
  const [hint, setHint] = useState<GateHint["kind"] | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    const follow = () => {
      // In the background, the camera stops by itself.
      if (isActive && AppState.currentState === "active") gate.resume(Date.now(), countedIn);
      else gate.pause(Date.now());
    };
    follow();
    const app = AppState.addEventListener("change", follow);
    return () => app.remove();
  }, [gate, isActive, countedIn]);
  useEffect(() => () => clearTimeout(timer.current), []);

  const showHint = (kind: GateHint["kind"] | null) => {
    clearTimeout(timer.current);
    setHint(kind);
    if (kind) timer.current = setTimeout(() => setHint(null), HINT_MS);
  };

  const takeRead = (read: CameraRead) => {
    const classified = accept === "any" ? anyCode(read.data) : classifyCameraRead(read);
    if (!isActive || !classified) return;
    const sighting: GateRead = { ...classified, at: Date.now(), center: centerOf(read) };
    const { accepted, hint: raised } = gate.sight(sighting);
    if (raised && (raised.kind === "multiple" || countedIn?.(raised.code))) showHint(raised.kind);
    if (accepted === null) return;
    showHint(null);
    onScanned(accepted);
  };

  return {
    hint,
    takeRead,
    takeStart: useCallback(() => gate.start(Date.now()), [gate]),
    setAimRect: useCallback((rect: AimRect) => {
      aimRect.current = rect;
    }, []),
  };
}

function anyCode(data: string): ClassifiedRead | null {
  const code = normalizeScannedCode(data);
  return code ? { code, verified: true } : null;
}

function centerOf({ bounds, cornerPoints = [] }: CameraRead): GateRead["center"] {
  if (bounds && bounds.size.width > 0 && bounds.size.height > 0) {
    const { origin, size } = bounds;
    return { x: origin.x + size.width / 2, y: origin.y + size.height / 2 };
  }
  if (cornerPoints.length === 0) return null;
  const mean = (axis: "x" | "y") =>
    cornerPoints.reduce((sum, point) => sum + point[axis], 0) / cornerPoints.length;
  return { x: mean("x"), y: mean("y") };
}
