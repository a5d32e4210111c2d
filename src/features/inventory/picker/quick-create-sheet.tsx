import { useState } from "react";
import { Keyboard, ScrollView, View } from "react-native";
import { FormField } from "@/ui/form/form-field";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { MOBILE_SHEET_HEIGHT } from "@/ui/sheet/sheet";
import { SheetButtons } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { InventoryLineFields } from "../lines/line-fields";
import { PromptOverSheet } from "../lines/quantity-prompt-sheet";
import { ProductPhotoField } from "./product-photo-field";
import { useProductPhoto } from "./use-product-photo";
import type { QuickProduct } from "./use-quick-create";

type QuickCreateSheetProps = {
  start: { name: string; barcode: string };
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  unitPriceLabel?: string;
  isCreating: boolean;
  keyboardInset: number;
  bottomInset: number;
  onClose: () => void;
  onSubmit: (product: QuickProduct) => void;
};

/**
 * The form for a new product. It asks only for the minimum, because the service later suggests a standard name,
 * categories and other details.
 */
export function QuickCreateSheet({
  start,
  isAdjustment,
  requiresUnitPrice,
  unitPriceLabel,
  isCreating,
  keyboardInset,
  bottomInset,
  onClose,
  onSubmit,
}: QuickCreateSheetProps) {
  const [name, setName] = useState(start.name);
  const [barcode, setBarcode] = useState(start.barcode);
  const [quantity, setQuantity] = useState("1");
  const [unitPrice, setUnitPrice] = useState("");
  const photo = useProductPhoto();
  const isTyping = keyboardInset > 0;
  const isFilled =
    name !== start.name || barcode !== start.barcode || quantity !== "1" || Boolean(unitPrice || photo.photo);
  return (
    <PromptOverSheet
      closeLabel="بستن پنجره افزودن کالا"
      // Once something is filled in, an accidental tap beside the sheet must not discard it.
      onClose={isFilled ? Keyboard.dismiss : onClose}
      // While the keyboard is open, a taller sheet without the explanation leaves room for the fields.
      height={isTyping ? "92%" : MOBILE_SHEET_HEIGHT}
      bottomPadding={(isTyping ? keyboardInset : bottomInset) + 14}
    >
      <View className="gap-1">
        <Text accessibilityRole="header" className="font-bold text-[16px]">
          افزودن کالای جدید
        </Text>
        {isTyping ? null : (
          <Text className="text-[12px] text-muted-foreground">
            کالا را سریع بسازید و مستقیم به فهرست انتخاب اضافه کنید؛ نام استاندارد، دسته‌بندی و مشخصات بعداً
            برای تأیید شما پیشنهاد می‌شود.
          </Text>
        )}
      </View>
      <ScrollView
        className="flex-1"
        contentContainerClassName="gap-4 pb-2"
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
      >
        <FormField
          label="نام کالا"
          placeholder="نام کالا"
          value={name}
          onChangeText={setName}
          autoFocus={!start.name}
        />
        <FormField
          label="بارکد"
          placeholder="بارکد (اختیاری)"
          script="digits"
          value={barcode}
          onChangeText={setBarcode}
          autoFocus={Boolean(start.name) && !start.barcode}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
        />
        <ProductPhotoField photo={photo} disabled={isCreating} />
        <InventoryLineFields
          quantity={quantity}
          onQuantityChange={setQuantity}
          isAdjustment={isAdjustment}
          unitPrice={requiresUnitPrice ? unitPrice : undefined}
          onUnitPriceChange={requiresUnitPrice ? setUnitPrice : undefined}
          unitPriceLabel={unitPriceLabel}
        />
      </ScrollView>
      <SheetButtons
        primaryLabel="ایجاد و افزودن"
        isSaving={isCreating}
        primaryDisabled={!name.trim()}
        onPrimaryPress={() =>
          onSubmit({
            name,
            barcode,
            quantity,
            unitPrice,
            photoId: photo.photo ? photo.uploaded : undefined,
          })
        }
        secondaryLabel="انصراف"
        onSecondaryPress={onClose}
      />
    </PromptOverSheet>
  );
}
