/*
 * Renders the barcode field of the variant editor, with buttons to generate a code and to open the
 * scan pane. However a code comes about, it reaches the parent through `onChange`; the component
 * itself only keeps whether the pane is open. `useGeneratedBarcode` supplies the generated codes,
 * including the first one for a new variant, and drops a code that arrives after the editor has
 * closed.
 */
import Barcode from "lucide-react-native/icons/barcode";
import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Keyboard, View } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useBusinessId } from "@/core/session/business-store";
import { generateBarcode } from "@/domain/catalog/barcode";
import { typedBarcode } from "@/domain/catalog/scanned-code";
import { SaleScanPane } from "@/media/scan/sale-scan-pane";
import { feedback } from "@/media/sound/sound";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon, type IconComponent } from "@/ui/icon";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { FONT } from "@/ui/theme/fonts";
import { Toast } from "@/ui/toast";
import { useBarcodeSettings } from "../labels/barcode-settings";

type EditorBarcodeProps = {
  value: string;
  onChange: (barcode: string) => void;
  disabled: boolean;
  /** For a new variant, a barcode is generated as soon as the editor opens. */
  isNew: boolean;
};

/** The variant's barcode: typed, scanned from the package, or generated. */
export function EditorBarcode({ value, onChange, disabled, isNew }: EditorBarcodeProps) {
  const [isScanning, setIsScanning] = useState(false);
  const generate = useGeneratedBarcode(onChange, isNew);
  return (
    <SheetField label="بارکد">
      <View className="flex-row-reverse items-center gap-2">
        <SheetInput
          value={value}
          onChangeText={(text) => onChange(typedBarcode(text))}
          editable={!disabled}
          // Selects the old barcode, so that the input of a hand scanner replaces it.
          selectTextOnFocus
          placeholder="بدون بارکد"
          accessibilityLabel="بارکد تنوع"
          autoCapitalize="none"
          autoCorrect={false}
          style={INPUT}
        />
        <SquareButton label="ساخت بارکد" icon={Barcode} disabled={disabled} onPress={generate} />
        <SquareButton
          label="اسکن بارکد"
          icon={ScanBarcode}
          disabled={disabled}
          onPress={() => {
            // Puts the keyboard away to make room for the scan pane, which opens below the input.
            Keyboard.dismiss();
            // The same button closes the pane again.
            setIsScanning(!isScanning);
          }}
        />
      </View>
      {isScanning ? (
        <View className="overflow-hidden rounded-2xl">
          <SaleScanPane
            onScanned={(code) => {
              feedback.captured();
              // A scanned code is passed on as it is, whereas typed text goes through
              // `typedBarcode` first.
              onChange(code);
              // Unmounts the pane after the first code, so that a further reading cannot replace
              // it.
              setIsScanning(false);
            }}
            onClose={() => setIsScanning(false)}
          />
        </View>
      ) : null}
    </SheetField>
  );
}

/**
 * Returns the function for the button, and calls it once itself if the variant is new. Errors end
 * in a toast inside `generate`, so neither caller has to handle a rejection.
 */
function useGeneratedBarcode(onMade: (barcode: string) => void, isNew: boolean) {
  const businessId = useBusinessId();
  const settings = useBarcodeSettings();
  // A ref and not state, because `generate` must see the current value after its waits, not the
  // one from the render that started it.
  const isMounted = useRef(false);

  const generate = async () => {
    try {
      // The settings may not have loaded yet when the editor opens, so they are fetched here if
      // needed. Without `throwOnError`, `refetch` would resolve even after a failure, and the code
      // would be generated without settings instead of reaching the `catch`.
      const known = settings.data ?? (await settings.refetch({ throwOnError: true })).data;
      const barcode = await generateBarcode({ settings: known, businessId });
      // The sheet may have been closed in the meantime, and even reopened for another variant.
      if (isMounted.current) onMade(barcode);
    } catch (error) {
      Toast.show({
        type: "error",
        text1: "خطا",
        text2: getUserFacingErrorMessage(error, "تولید بارکد انجام نشد. دوباره تلاش کنید."),
      });
    }
  };
  // `generate` is a new function on every render. As a dependency it would run the effect again
  // each time and overwrite the barcode; an effect event calls the latest version without being
  // one.
  const generateFirst = useEffectEvent(generate);
  useEffect(() => {
    // Set here and not as the ref's initial value, so that it becomes true again if React runs the
    // cleanup and then the effect a second time, as Strict Mode does in development.
    isMounted.current = true;
    if (isNew) generateFirst();
    return () => {
      isMounted.current = false;
    };
  }, [isNew]);
  return generate;
}

type SquareButtonProps = { label: string; icon: IconComponent; disabled: boolean; onPress: () => void };

function SquareButton({ label, icon, disabled, onPress }: SquareButtonProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      className="size-11 items-center justify-center rounded-xl bg-accent-soft"
    >
      <Icon as={icon} color="accentSoftForeground" />
    </AnimatedPressable>
  );
}

/**
 * `minWidth: 0` lets the input shrink below the width of its content, so that a long barcode does
 * not push the buttons out of the row.
 */
const INPUT = { flex: 1, minWidth: 0, fontFamily: FONT.num };
