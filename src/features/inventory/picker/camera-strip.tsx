import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from "react-native-reanimated";
import { PRODUCT_BARCODE_TYPES } from "@/domain/catalog/scanned-code";
import { useCameraAccess } from "@/media/scan/camera-access";
import { DimLayer, FlashLayer, Hint } from "@/media/scan/pane-layers";
import { MissingCamera } from "@/media/scan/pane-parts";
import { ScanCamera } from "@/media/scan/scan-camera";
import type { SaleScanPulse } from "@/media/scan/scan-pulse";
import type { CameraRead } from "@/media/scan/use-camera-reads";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

const HEIGHT = 210;
const RING = 44;
const FOCUS_MS = 900;

type CameraStripProps = {
  /** Called with true if the app may use the camera, otherwise with false. */
  onPermission: (isGranted: boolean) => void;
  isActive: boolean;
  torch: boolean;
  flash: SaleScanPulse | null;
  onRead: (read: CameraRead) => void;
};

/** The camera preview above the picker's lists. A tap marks the spot; on iPhones, it also makes the camera focus. */
export function CameraStrip({ isActive, torch, flash, onRead, onPermission }: CameraStripProps) {
  const { colors, isDark } = useTheme();
  const focus = useTapToFocus();
  const ink = isDark ? colors.link : colors.accent;
  const { access } = useCameraAccess();
  const isGranted = access === "granted";
  useEffect(() => onPermission(isGranted), [onPermission, isGranted]);
  return (
    <View className="overflow-hidden bg-black" style={{ height: HEIGHT }}>
      {isGranted ? (
        <Pressable
          accessible={false}
          onPress={({ nativeEvent }) => focus.at(nativeEvent.locationX, nativeEvent.locationY)}
          style={StyleSheet.absoluteFill}
        >
          <ScanCamera
            isActive={isActive}
            torch={torch && isActive}
            types={PRODUCT_BARCODE_TYPES}
            autofocus={focus.isFocusing ? "on" : "off"}
            onRead={onRead}
          />
          <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
            <View
              className="h-[62%] w-[54%] rounded-2xl border-2"
              style={{ borderColor: ink, opacity: 0.8 }}
            />
          </View>
          <Animated.View pointerEvents="none" style={[styles.ring, { borderColor: ink }, focus.ring]} />
        </Pressable>
      ) : null}
      <DimLayer isActive={isActive} />
      <MissingCamera access={access} />
      <FlashLayer pulse={flash} />
      {isActive && isGranted ? (
        <View pointerEvents="none" className="absolute inset-x-0 bottom-2.5 items-center">
          <Hint kind="aim" />
        </View>
      ) : null}
    </View>
  );
}

function useTapToFocus() {
  const [isFocusing, setIsFocusing] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const opacity = useSharedValue(0);
  const scale = useSharedValue(1);
  const place = useSharedValue({ x: 0, y: 0 });
  const ring = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    left: place.get().x - RING / 2,
    top: place.get().y - RING / 2,
    transform: [{ scale: scale.get() }],
  }));
  const timed = { duration: MOTION_TIMING.entrance, easing: BRAND_EASING };
  return {
    isFocusing,
    ring,
    at(x: number, y: number) {
      place.set({ x, y });
      opacity.set(1);
      opacity.set(withDelay(FOCUS_MS - timed.duration, withTiming(0, timed)));
      scale.set(1.4);
      scale.set(withTiming(1, timed));
      clearTimeout(timer.current);
      setIsFocusing(true);
      timer.current = setTimeout(() => setIsFocusing(false), FOCUS_MS);
    },
  };
}

const styles = StyleSheet.create({
  ring: { position: "absolute", width: RING, height: RING, borderRadius: RING / 2, borderWidth: 2 },
});
