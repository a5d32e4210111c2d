import Barcode from "lucide-react-native/icons/barcode";
import CircleMinus from "lucide-react-native/icons/circle-minus";
import ScanBarcode from "lucide-react-native/icons/scan-barcode";
import { useState } from "react";
import { Keyboard, Pressable, View } from "react-native";
import { isValidGs1Code, typedBarcode } from "@/domain/catalog/scanned-code";
import { formatClock } from "@/domain/dates/format-jalali";
import { faNumber } from "@/domain/text/fa-number";
import { typingDirection } from "@/domain/text/persian";
import type { BarcodeEntry } from "@/media/scan/barcode-store";
import { SaleScanPane } from "@/media/scan/sale-scan-pane";
import { feedback } from "@/media/sound/sound";
import { AlertLine } from "@/ui/alert-line";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetField } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { PILL_CLASS, usePillStyle } from "./pill";
import { useProductBarcodes } from "./use-product-barcodes";

const TYPE_LABELS = new Map(
  Object.entries({
    manual: "دستی",
    qr: "QR",
    ean13: "EAN-13",
    ean8: "EAN-8",
    code128: "Code 128",
    code39: "Code 39",
    code93: "Code 93",
    upce: "UPC-E",
    upc_e: "UPC-E",
    pdf417: "PDF417",
    aztec: "Aztec",
    datamatrix: "Data Matrix",
  }),
);

/** Returns the type of a scanned code. A valid check digit means a retail code, whose type depends on its length. */
function typeOfScanned(code: string): string {
  if (!isValidGs1Code(code)) return "code128";
  return { 8: "ean8", 12: "upc_a" }[code.length] ?? "ean13";
}

type ProductBarcodeManagerProps = {
  /** The key under which the barcode store has the product's additional barcodes. */
  productId: string;
  primaryBarcode: string;
  onPrimaryBarcodeChange: (barcode: string) => void;
};

/** Edits a product's main and additional barcodes. They can be typed, or scanned with the camera. */
export function ProductBarcodeManager({
  productId,
  primaryBarcode,
  onPrimaryBarcodeChange,
}: ProductBarcodeManagerProps) {
  const { colors } = useTheme();
  const pillStyle = usePillStyle();
  const { barcodes, barcodeValues, addBarcode, removeBarcode } = useProductBarcodes(productId);
  const [isOpen, setIsOpen] = useState(false);
  const [isScanning, setIsScanning] = useState(false);
  const [typed, setTyped] = useState("");
  const [isRepeated, setIsRepeated] = useState(false);
  const total = barcodes.length + (primaryBarcode.trim() ? 1 : 0);

  const addFurther = (code: string, type: string) => {
    const isKnown = [primaryBarcode.trim(), ...barcodeValues].includes(code);
    setIsRepeated(isKnown);
    if (!isKnown) addBarcode(code, type);
    return !isKnown;
  };
  /** Adds the typed barcode, if any. Returns false if the product already has it. */
  const addTyped = (text = typed) => {
    const code = typedBarcode(text);
    setTyped("");
    return !code || addFurther(code, "manual");
  };
  const takeScanned = (code: string) => {
    feedback.captured();
    if (!primaryBarcode.trim()) onPrimaryBarcodeChange(code);
    else if (!addFurther(code, typeOfScanned(code))) return;
    setIsScanning(false);
  };
  const close = () => {
    setIsOpen(false);
    setIsScanning(false);
  };

  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بارکدهای محصول"
        onPress={() => {
          setIsRepeated(false);
          setIsOpen(true);
        }}
        className={PILL_CLASS}
        style={[pillStyle, total > 0 && { borderColor: `${colors.success}55` }]}
      >
        <Icon as={Barcode} size={ICON_SIZE.sm} color={total > 0 ? "success" : "mutedForeground"} />
        <Text className="font-num-medium text-[13px]">
          {total > 0 ? `بارکد (${faNumber(total)})` : "بارکد"}
        </Text>
      </Pressable>
      <AppSheet
        isOpen={isOpen}
        onClose={close}
        savesTyping={!typed.trim()}
        title="بارکدهای محصول"
        primaryLabel="تایید"
        onPrimaryPress={() => {
          if (addTyped()) close();
        }}
      >
        {isScanning ? (
          <View className="overflow-hidden rounded-2xl">
            <SaleScanPane onScanned={takeScanned} onClose={() => setIsScanning(false)} />
          </View>
        ) : (
          <AppButton
            variant="outline"
            icon={ScanBarcode}
            label="اسکن با دوربین"
            onPress={() => {
              Keyboard.dismiss();
              setIsScanning(true);
            }}
          />
        )}
        <SheetField label="بارکد اصلی">
          <SheetInput
            value={primaryBarcode}
            onChangeText={(text) => onPrimaryBarcodeChange(typedBarcode(text))}
            // Selects the old code on focus, so that a code from a hand scanner replaces it.
            selectTextOnFocus
            placeholder="بارکد روی بسته"
            autoCapitalize="none"
            autoCorrect={false}
            style={{ fontFamily: FONT.num, writingDirection: typingDirection(primaryBarcode) }}
          />
        </SheetField>
        <SheetField label="بارکد دیگر">
          <View className="flex-row-reverse items-center gap-2">
            <View className="flex-1">
              <SheetInput
                value={typed}
                onChangeText={setTyped}
                // On Android, `typed` may still lack the last key of a hand scanner.
                onSubmitEditing={({ nativeEvent }) => addTyped(nativeEvent.text)}
                returnKeyType="done"
                placeholder="اگر کالا با کد دیگری هم می‌آید"
                autoCapitalize="none"
                autoCorrect={false}
                style={{ fontFamily: FONT.num, writingDirection: typingDirection(typed) }}
              />
            </View>
            <AppButton
              variant="secondary"
              label="افزودن"
              accessibilityLabel="افزودن بارکد"
              disabled={!typed.trim()}
              onPress={() => addTyped()}
            />
          </View>
        </SheetField>
        {isRepeated ? <AlertLine text="این بارکد برای همین محصول ثبت شده است." /> : null}
        {barcodes.length > 0 ? (
          <View className="overflow-hidden rounded-2xl border border-border bg-surface">
            {barcodes.map((entry, index) => (
              <AliasBarcode
                key={entry.id}
                entry={entry}
                number={index + (primaryBarcode.trim() ? 2 : 1)}
                isFirst={index === 0}
                onRemove={() => {
                  haptic.warning();
                  removeBarcode(entry.id);
                }}
              />
            ))}
          </View>
        ) : null}
      </AppSheet>
    </>
  );
}

type AliasBarcodeProps = { entry: BarcodeEntry; number: number; isFirst: boolean; onRemove: () => void };

function AliasBarcode({ entry, number, isFirst, onRemove }: AliasBarcodeProps) {
  const { value, type, scannedAt } = entry;
  const time = formatClock(scannedAt);
  return (
    <View
      className={`min-h-14 flex-row-reverse items-center gap-3 px-4 py-2 ${isFirst ? "" : "border-separator border-t"}`}
    >
      <View className="min-w-0 flex-1">
        <Ltr selectable numberOfLines={1} className="text-right font-num-medium">
          {value}
        </Ltr>
        <Text className="font-num text-[12px] text-muted-foreground">
          {`بارکد ${faNumber(number)} · ${time}`}
        </Text>
      </View>
      <View className="rounded-full bg-surface-tertiary px-2.5 py-0.5">
        <Text className="text-[12px]">{TYPE_LABELS.get(type.toLowerCase()) ?? type}</Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف بارکد ${value}`}
        hitSlop={6}
        onPress={onRemove}
        className="size-9 items-center justify-center active:opacity-70"
      >
        <Icon as={CircleMinus} size={ICON_SIZE.md} color="dangerText" />
      </Pressable>
    </View>
  );
}
