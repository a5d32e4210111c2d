/*
 * Shows what was scanned for one chat and lets the user remove single codes. The list comes from
 * the barcode store through `useBarcodes`, so a removal in the sheet also updates the count on the
 * tile and in the footer. Only whether the sheet is open is kept here. Each row gets its entry and
 * a callback already bound to the entry's id, so the row itself knows nothing of the store.
 */
import Barcode from "lucide-react-native/icons/barcode";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { formatClock } from "@/domain/dates/format-jalali";
import type { BarcodeEntry } from "@/media/scan/barcode-store";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useBarcodes } from "./use-barcodes";

/**
 * Keys must be in lower case, because the row lowers the type before the lookup. A type without an
 * entry is shown just as it was stored.
 */
const TYPE_LABELS: Record<string, string> = {
  qr: "QR",
  ean13: "EAN-13",
  ean8: "EAN-8",
  code128: "Code 128",
  code39: "Code 39",
  code93: "Code 93",
  upce: "UPC-E",
  pdf417: "PDF417",
  aztec: "Aztec",
  datamatrix: "Data Matrix",
};

/** The scanned barcodes of an unsent message: a tile with their count, which opens a sheet that lists them. */
export function BarcodePreview({ chatId }: { chatId: string }) {
  const { barcodes, barcodeCount, removeBarcode } = useBarcodes(chatId);
  const [isOpen, setIsOpen] = useState(false);
  // This return has to stay below the hooks, since React needs the same hooks to run on every
  // render. Removing the last barcode takes away the tile and its sheet together.
  if (barcodeCount === 0) return null;
  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`بارکدهای اسکن‌شده، ${barcodeCount} مورد`}
        onPress={() => setIsOpen(true)}
        className="size-16 items-center justify-center rounded-xl border border-border bg-surface active:bg-surface-secondary"
      >
        <Icon as={Barcode} size={26} />
        <View className="absolute top-1 left-1 h-5 min-w-5 items-center justify-center rounded-full bg-accent px-1">
          <Text className="text-center font-num-bold text-[11px] text-accent-foreground leading-[16px]">
            {barcodeCount}
          </Text>
        </View>
      </Pressable>
      <AppSheet
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="بارکدهای اسکن شده"
        footer={
          <SheetFooterActions>
            <Text className="text-center font-num text-[13px] text-muted-foreground">{`تعداد بارکد: ${barcodeCount}`}</Text>
          </SheetFooterActions>
        }
      >
        {barcodes.map((barcode) => (
          <BarcodeRow key={barcode.id} barcode={barcode} onRemove={() => removeBarcode(barcode.id)} />
        ))}
      </AppSheet>
    </>
  );
}

/**
 * One line of the sheet, with the type and time of the scan above the value. The value is set with
 * `Ltr` because codes read from left to right even in a Persian layout. It is also part of the
 * delete button's label, so that a screen reader can tell the rows apart.
 */
function BarcodeRow({ barcode, onRemove }: { barcode: BarcodeEntry; onRemove: () => void }) {
  const { isDark, colors } = useTheme();
  const { value, type, scannedAt } = barcode;
  return (
    <View className="flex-row-reverse items-center gap-3 rounded-xl border border-border bg-surface px-3 py-2.5">
      <View className="flex-1 gap-1">
        <View className="flex-row-reverse items-center gap-2">
          <View className="rounded-full bg-accent-soft px-2 py-0.5">
            <Text className="text-[11px] text-accent-soft-foreground leading-[16px]">
              {TYPE_LABELS[type.toLowerCase()] ?? type}
            </Text>
          </View>
          <Text className="text-[12px] text-muted-foreground">{formatClock(scannedAt)}</Text>
        </View>
        <Ltr className="font-medium text-[14px]">{value}</Ltr>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ${value}`}
        onPress={withSelection(onRemove)}
        className="size-10 items-center justify-center active:opacity-60"
      >
        <Icon as={Trash2} size={18} color={isDark ? colors.danger : "#ef4444"} />
      </Pressable>
    </View>
  );
}
