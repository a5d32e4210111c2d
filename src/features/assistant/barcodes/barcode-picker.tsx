import Scan from "lucide-react-native/icons/scan";
import { useEffect, useEffectEvent } from "react";
import { Pressable } from "react-native";
import { Icon } from "@/ui/icon";
import { ScannerScreen } from "./scanner-screen";
import { useScanner } from "./use-scanner";

type BarcodePickerProps = {
  onBarcodeScanned: (value: string, type: string) => void;
  disabled?: boolean;
  accessibilityLabel?: string;
  /** Increase this to open the scanner. If set, even to 0, the picker has no button. */
  openRequest?: number;
};

/** Lets the user scan one code with the camera. Opened with its own button, or by the parent through `openRequest`. */
export function BarcodePicker({
  onBarcodeScanned,
  disabled = false,
  accessibilityLabel = "اسکن بارکد",
  openRequest,
}: BarcodePickerProps) {
  const scanner = useScanner(onBarcodeScanned);
  const open = useEffectEvent(scanner.open);
  useEffect(() => {
    if (openRequest) void open();
  }, [openRequest]);
  return (
    <>
      {openRequest === undefined ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={accessibilityLabel}
          aria-disabled={disabled}
          disabled={disabled}
          onPress={scanner.open}
          className="size-10 items-center justify-center active:opacity-60"
        >
          <Icon as={Scan} color={disabled ? "mutedForeground" : "accent"} />
        </Pressable>
      ) : null}
      <ScannerScreen scanner={scanner} />
    </>
  );
}
