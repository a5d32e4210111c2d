/*
 * Shows the camera full screen with a header above it and an aiming frame on top of the picture.
 * It holds no state of its own: torch, zoom, lens and focus all come from the `scanner` object,
 * and each touch or camera event calls one of its functions. The lenses that the camera reports go
 * to the scanner, come back as `scanner.lenses` and decide which zoom buttons appear. A code that
 * is read goes to `scanner.read`, which ignores repeats.
 */
import { CameraView } from "expo-camera";
import X from "lucide-react-native/icons/x";
import Zap from "lucide-react-native/icons/zap";
import ZapOff from "lucide-react-native/icons/zap-off";
import { Platform, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { FastModal } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { AimingFrame } from "./aiming-frame";
import { activePreset, lensPresets } from "./lens-presets";
import type { Scanner } from "./use-scanner";

/**
 * The camera looks for these formats only. The list is read-only, so it is copied where the camera
 * settings expect an ordinary array.
 */
const BARCODE_TYPES = ["qr", "ean13", "ean8", "code128", "upc_e"] as const;
const TORCH_COLOR = "#FFD700";

/**
 * A tap on the picture focuses again. The header lies outside that touch area, so its buttons do
 * not trigger the focus. The system's request to close, such as Android's back button, goes
 * through `scanner.close` like the X, which also turns off the torch.
 */
export function ScannerScreen({ scanner }: { scanner: Scanner }) {
  return (
    <FastModal
      visible={scanner.isOpen}
      variant="fullscreen"
      backdropOpacity={0}
      statusBarTranslucent
      onRequestClose={scanner.close}
    >
      <ScannerHeader scanner={scanner} />
      <Pressable accessible={false} onPress={scanner.focus} className="flex-1 bg-black">
        <CameraView
          style={StyleSheet.absoluteFill}
          facing="back"
          // "on" would make Android focus only once, on a corner of the picture.
          autofocus={Platform.OS === "android" ? undefined : scanner.autofocus}
          enableTorch={scanner.torch}
          zoom={scanner.zoom}
          selectedLens={scanner.lens}
          onAvailableLensesChanged={({ lenses }) => scanner.takeLenses(lenses)}
          barcodeScannerSettings={{ barcodeTypes: [...BARCODE_TYPES] }}
          onBarcodeScanned={scanner.read}
        />
        <Aim scanner={scanner} />
      </Pressable>
    </FastModal>
  );
}

/**
 * The space at the top is fixed on iOS and follows the safe area elsewhere: an inset of 24 gives
 * 36. The torch icon and its label change together, with the icon showing the present state and
 * the label naming what a press will do.
 */
function ScannerHeader({ scanner }: { scanner: Scanner }) {
  const { isDark, colors } = useTheme();
  const { top } = useSafeAreaInsets();
  return (
    <View
      className="flex-row-reverse items-center justify-between px-4 pb-3"
      style={{
        paddingTop: Platform.OS === "ios" ? 50 : top + 12,
        backgroundColor: isDark ? colors.surface : "#ffffff",
      }}
    >
      <HeaderButton label="بستن" onPress={scanner.close}>
        <Icon as={X} size={24} />
      </HeaderButton>
      <Text accessibilityRole="header" className="font-medium text-[16px]">
        اسکن بارکد
      </Text>
      <HeaderButton
        label={scanner.torch ? "خاموش کردن چراغ" : "روشن کردن چراغ"}
        onPress={scanner.toggleTorch}
      >
        <Icon
          as={scanner.torch ? Zap : ZapOff}
          size={24}
          color={scanner.torch ? TORCH_COLOR : "foreground"}
        />
      </HeaderButton>
    </View>
  );
}

type HeaderButtonProps = { label: string; onPress: () => void; children: React.ReactNode };

const HeaderButton = ({ label, onPress, children }: HeaderButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    className="size-10 items-center justify-center active:opacity-60"
  >
    {children}
  </Pressable>
);

/**
 * "box-none" lets touches beside the zoom buttons fall through to the picture, where they focus,
 * while the buttons still take their own. With a single preset there is nothing to choose, so no
 * buttons are shown.
 */
function Aim({ scanner }: { scanner: Scanner }) {
  // The shorter side of the window sets the size of the frame, so that it fits in both
  // orientations: a window of 390 by 844 gives 273.
  const { width, height } = useWindowDimensions();
  const presets = lensPresets(scanner.lenses);
  // The active preset is an element of `presets` itself, not a copy, so the buttons can compare it
  // with ===. Both must come from the same render, because `lensPresets` builds new objects on
  // each call.
  const active = activePreset(presets, scanner.lens, scanner.zoom);
  return (
    <View pointerEvents="box-none" className="flex-1 items-center justify-center gap-5">
      <AimingFrame side={0.7 * Math.min(width, height)} />
      <View pointerEvents="none" className="rounded-full bg-black/60 px-4 py-2">
        <Text className="text-white">بارکد را در کادر قرار دهید</Text>
      </View>
      {presets.length > 1 ? (
        <View className="flex-row gap-2">
          {presets.map((preset) => (
            <Pressable
              key={preset.key}
              accessibilityRole="button"
              accessibilityLabel={`بزرگ‌نمایی ${preset.label}`}
              aria-selected={preset === active}
              onPress={() => scanner.choosePreset(preset)}
              className={cn(
                "h-10 min-w-12 items-center justify-center rounded-full px-3",
                preset === active ? "bg-accent" : "bg-black/50",
              )}
            >
              <Text className={preset === active ? "text-accent-foreground" : "text-white"}>
                {preset.label}
              </Text>
            </Pressable>
          ))}
        </View>
      ) : null}
    </View>
  );
}
