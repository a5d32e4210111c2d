import { type ReactNode, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeInDown } from "react-native-reanimated";
import { isValidLineQuantity, parseLineQuantity } from "@/domain/inventory/line-quantity";
import { feedback } from "@/media/sound/sound";
import { useMoneyReady } from "@/money/currency-settings";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { haptic } from "@/ui/haptic";
import { SecondTapCover } from "@/ui/second-tap-cover";
import { SheetButtons } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { useWindow } from "@/ui/windows";
import { stockText } from "../numbers";
import { InventoryLineFields } from "./line-fields";

export type QuantityPromptTarget = {
  variantId: number;
  productName: string;
  variantTitle: string;
  imageUrl: string | null;
  branchInventoryQuantity: number | null;
  /** The line that the document already has for this variant, if any. The sheet then changes this line. */
  existing?: { value: string; unitPrice: string };
  defaultUnitPrice: string;
};

export type QuantityPromptResult = { quantity: number; unitPrice: string };

type QuantityPromptSheetProps = {
  target: QuantityPromptTarget;
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  unitPriceLabel?: string;
  keyboardInset: number;
  bottomInset: number;
  onCancel: () => void;
  onConfirm: (result: QuantityPromptResult) => void;
};

/**
 * Asks for the quantity and, if the document has prices, the unit cost of the variant that was just picked. Needs a new
 * `key` for each variant, to reset its fields.
 */
export function QuantityPromptSheet({
  target,
  isAdjustment,
  requiresUnitPrice,
  unitPriceLabel,
  keyboardInset,
  bottomInset,
  onCancel,
  onConfirm,
}: QuantityPromptSheetProps) {
  const { existing, variantTitle } = target;
  const [quantity, setQuantity] = useState("");
  // Shown as a placeholder, because iOS would not select it as text, and typing 7 to replace a 5 would then give 57.
  const unlessTyped = existing?.value || "1";
  const counted = quantity || unlessTyped;
  const [unitPrice, setUnitPrice] = useState(existing ? existing.unitPrice : target.defaultUnitPrice);
  const isMoneyReady = useMoneyReady();
  const isConfirmed = useRef(false);
  const canConfirm = isValidLineQuantity(counted, isAdjustment) && (isMoneyReady || !requiresUnitPrice);

  const confirm = () => {
    if (isConfirmed.current) return;
    const amount = parseLineQuantity(counted);
    if (!canConfirm || amount === null) {
      haptic.error();
      return;
    }
    isConfirmed.current = true;
    feedback.captured();
    onConfirm({ quantity: amount, unitPrice: unitPrice.trim() });
  };

  return (
    <PromptOverSheet
      closeLabel="بستن"
      onClose={onCancel}
      bottomPadding={(keyboardInset > 0 ? keyboardInset : bottomInset) + 14}
    >
      <View className="flex-row-reverse items-center gap-3">
        <ProductThumbnail uri={target.imageUrl} className="size-[52px]" />
        <View className="min-w-0 flex-1">
          <Text numberOfLines={2} className="font-medium">
            {target.productName}
          </Text>
          {variantTitle && !variantTitle.startsWith("بارکد:") ? (
            <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
              {variantTitle}
            </Text>
          ) : null}
          <Text className="text-[12px] text-muted-foreground">
            {stockText(target.branchInventoryQuantity)}
          </Text>
        </View>
      </View>
      {existing ? (
        <Text className="rounded-xl bg-accent-soft px-3 py-2 text-[12px] text-accent-soft-foreground">
          این کالا در سند هست؛ مقدار جدید جایگزین مقدار قبلی می‌شود.
        </Text>
      ) : null}
      <InventoryLineFields
        quantity={quantity}
        quantityUnlessTyped={unlessTyped}
        onQuantityChange={setQuantity}
        isAdjustment={isAdjustment}
        unitPrice={requiresUnitPrice ? unitPrice : undefined}
        onUnitPriceChange={requiresUnitPrice ? setUnitPrice : undefined}
        unitPriceLabel={unitPriceLabel}
        autoFocusQuantity
        onSubmitEditing={confirm}
      />
      <SheetButtons
        primaryLabel={existing ? "ثبت مقدار" : "افزودن به سند"}
        primaryDisabled={!canConfirm}
        onPrimaryPress={confirm}
        secondaryLabel="انصراف"
        onSecondaryPress={onCancel}
      />
    </PromptOverSheet>
  );
}

type PromptOverSheetProps = {
  closeLabel: string;
  onClose: () => void;
  bottomPadding: number;
  height?: `${number}%`;
  children: ReactNode;
};

/** A sheet inside a full-screen modal. The app's normal sheets cannot appear above such a modal. */
export function PromptOverSheet({
  closeLabel,
  onClose,
  bottomPadding,
  height,
  children,
}: PromptOverSheetProps) {
  // Only the user may close this sheet, so that opening a push notification does not discard what was typed.
  useWindow(true, () => {});
  return (
    <View className="absolute inset-0 justify-end">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={closeLabel}
        onPress={onClose}
        style={[StyleSheet.absoluteFill, BACKDROP]}
      />
      <Animated.View entering={RISE} style={{ height }}>
        <View
          accessibilityViewIsModal
          className="shrink gap-4 rounded-t-3xl bg-background px-5 pt-2"
          style={[{ paddingBottom: bottomPadding }, height && FILLS]}
        >
          <View className="h-1 w-10 self-center rounded-full bg-surface-tertiary" />
          {children}
        </View>
      </Animated.View>
      <SecondTapCover />
    </View>
  );
}

const BACKDROP = { backgroundColor: "rgba(0, 0, 0, 0.45)" };
const FILLS = { flex: 1 };
const RISE = FadeInDown.duration(FAST_OVERLAY_TIMING.enter);
