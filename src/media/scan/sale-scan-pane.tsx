import { useIsFocused } from "expo-router";
import { type ReactNode, useState } from "react";
import { Platform, View } from "react-native";
import Animated, { Keyframe } from "react-native-reanimated";
import type { CountedIn } from "@/domain/catalog/scan-gate";
import { PRODUCT_BARCODE_TYPES } from "@/domain/catalog/scanned-code";
import type { SaleScanPulse } from "@/media/scan/scan-pulse";
import { haptic, withSelection } from "@/ui/haptic";
import {
  FAST_OVERLAY_REANIMATED_ENTER_EASING,
  FAST_OVERLAY_REANIMATED_EXIT_EASING,
  FAST_OVERLAY_TIMING,
} from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useCameraAccess } from "./camera-access";
import { AimBox, DimLayer, FlashLayer, Hint } from "./pane-layers";
import { CloseButton, MissingCamera, PausedCover, TorchButton } from "./pane-parts";
import { ScanCamera } from "./scan-camera";
import { useCameraReads } from "./use-camera-reads";

const HEIGHT = 236;
const BARCODE_TYPES = { product: PRODUCT_BARCODE_TYPES, any: [...PRODUCT_BARCODE_TYPES, "qr"] } as const;

type SaleScanPaneProps = {
  /** Pauses the camera, for example while a sheet is open. */
  paused?: boolean;
  onScanned: (code: string) => void;
  onClose: () => void;
  accept?: keyof typeof BARCODE_TYPES;
  /** Shown at the bottom of the picture, instead of the hint on how to aim. */
  overlay?: ReactNode;
  /** A code is being looked up. */
  busy?: boolean;
  pulse?: SaleScanPulse | null;
  countedIn?: (code: string) => CountedIn;
};

/** A strip with the live camera picture, for scanning product barcodes and, if `accept` is "any", other codes. */
export function SaleScanPane({
  paused = false,
  onScanned,
  onClose,
  accept = "product",
  overlay,
  busy = false,
  pulse = null,
  countedIn,
}: SaleScanPaneProps) {
  const { access } = useCameraAccess();
  const isFocused = useIsFocused();
  // In browsers, the animation would take the pane out of the page's layout.
  const isStill = useReducedMotion() || Platform.OS === "web";
  const [torch, setTorch] = useState(false);
  const isGranted = access === "granted";
  const isActive = isGranted && isFocused && !paused;
  const { hint, takeRead, takeStart, setAimRect } = useCameraReads({
    isActive,
    accept,
    onScanned,
    countedIn,
  });

  return (
    <Animated.View
      entering={isStill ? undefined : GROW}
      exiting={isStill ? undefined : SHRINK}
      style={{ height: HEIGHT, overflow: "hidden" }}
    >
      <View className="h-full border-border border-b bg-surface-secondary">
        {isGranted ? (
          <>
            <ScanCamera
              isActive={isActive}
              torch={torch && isActive}
              types={BARCODE_TYPES[accept]}
              onRead={takeRead}
              onStart={takeStart}
            />
            <AimBox busy={busy} onPlace={setAimRect} />
          </>
        ) : null}
        <DimLayer isActive={isActive} />
        <MissingCamera access={access} />
        {isGranted && !isActive ? <PausedCover /> : null}
        {isActive && hint ? <Hint kind={hint} /> : null}
        {isActive ? <TorchButton isOn={torch} onPress={withSelection(() => setTorch(!torch))} /> : null}
        <CloseButton
          onPress={() => {
            haptic.selection();
            setTorch(false);
            onClose();
          }}
        />
        <FlashLayer pulse={pulse} />
        {isGranted ? (
          <View pointerEvents="box-none" className="absolute inset-x-0 bottom-0 p-2.5">
            {overlay ?? (isActive ? <Hint kind="aim" /> : null)}
          </View>
        ) : null}
      </View>
    </Animated.View>
  );
}

const GROW = new Keyframe({
  from: { height: 0, opacity: 0 },
  to: { height: HEIGHT, opacity: 1, easing: FAST_OVERLAY_REANIMATED_ENTER_EASING },
}).duration(FAST_OVERLAY_TIMING.enter);
const SHRINK = new Keyframe({
  from: { height: HEIGHT, opacity: 1 },
  to: { height: 0, opacity: 0, easing: FAST_OVERLAY_REANIMATED_EXIT_EASING },
}).duration(FAST_OVERLAY_TIMING.exit);
