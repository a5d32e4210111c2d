import CircleHelp from "lucide-react-native/icons/circle-question-mark";
import { type Ref, useImperativeHandle, useState } from "react";
import { Pressable, View } from "react-native";
import { NumericField } from "@/money/numeric-field";
import { AppButton } from "@/ui/app-button";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic, withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { useSetInventoryLimits } from "./inventory-limits";

const HELP =
  "وقتی موجودی قابل فروش به این عدد یا کمتر برسد، کالا در فهرست کمبود و پیغام روزانهٔ نقطهٔ سفارش می‌آید. تا وقتی این عدد ثبت نشود، برای این کالا هشداری ساخته نمی‌شود.";

/**
 * Lets the surrounding sheet save the typed value, for example on confirmation. `save` resolves to false if that failed
 * or another save is in progress.
 */
export type MinStockHandle = { save: () => Promise<boolean> };

type MinStockFieldProps = {
  ref?: Ref<MinStockHandle>;
  productId?: number;
  /** If set, `productId` is ignored. */
  variantId?: number;
  branchId: number;
  /**
   * Null if no minimum is stored, or if loading it failed but the user may still set one. While this is undefined, for
   * example during loading, the save button is disabled.
   */
  storedMinStock: number | null | undefined;
  baseUnitLabel?: string;
  disabled?: boolean;
};

/** An input for the stock at which a product counts as running out. Its value is saved separately from the form. */
export function MinStockField(props: MinStockFieldProps) {
  const { productId, variantId, branchId } = props;
  if ((variantId === undefined && productId === undefined) || !(branchId > 0)) return null;
  // The key discards what was typed for another branch or variant.
  return <MinStockEditor key={`${variantId ?? 0}:${productId ?? 0}:${branchId}`} {...props} />;
}

function MinStockEditor({
  ref,
  productId,
  variantId,
  branchId,
  storedMinStock,
  baseUnitLabel,
  disabled = false,
}: MinStockFieldProps) {
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  const { mutateAsync } = useSetInventoryLimits();
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  /** Null if the user has emptied the input; undefined while it shows the stored value. */
  const [typed, setTyped] = useState<number | null>();
  /** The value just saved, used until `storedMinStock` changes. `over` is `storedMinStock` before the save. */
  const [saved, setSaved] = useState<{ over: number | null | undefined; value: number | null }>();

  const stored = saved && saved.over === storedMinStock ? saved.value : storedMinStock;
  const entered = typed === undefined ? stored : typed;
  const hadMinimum = typeof stored === "number";
  const isClearing = entered === null && hadMinimum;
  const isChanged = isClearing || (typeof entered === "number" && entered !== stored);

  const { submit, isSubmitting } = useSubmitOnce(async (minStock: number | null) => {
    const target = variantId === undefined ? { productId } : { variantId };
    try {
      await mutateAsync({ ...target, branchId, minStock });
    } catch {
      // The request itself shows its error to the user.
      return false;
    }
    haptic.success();
    const done = hadMinimum ? "نقطهٔ سفارش به‌روزرسانی شد" : "نقطهٔ سفارش ثبت شد";
    Toast.show({ type: "success", text1: minStock === null ? "نقطهٔ سفارش برداشته شد" : done });
    setSaved({ over: storedMinStock, value: minStock });
    setTyped(undefined);
    return true;
  });
  useImperativeHandle(ref, () => ({
    save: async () => disabled || !isChanged || (await submit(entered ?? null)) === true,
  }));

  const label = hadMinimum ? "به‌روزرسانی" : "ثبت";
  return (
    <View className="gap-2.5 rounded-2xl border border-border bg-surface p-3">
      <View className="flex-row-reverse items-center justify-between">
        <Text className="font-medium">نقطهٔ سفارش</Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="نقطهٔ سفارش برای چیست"
          accessibilityHint={HELP}
          aria-expanded={isHelpOpen}
          hitSlop={10}
          onPress={withSelection(() => setIsHelpOpen(!isHelpOpen))}
          className="size-8 items-center justify-center rounded-full active:opacity-70"
        >
          <Icon as={CircleHelp} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      </View>
      {isHelpOpen ? (
        <Text className="rounded-xl bg-surface-secondary p-3 text-[12px] text-muted-foreground">{HELP}</Text>
      ) : null}
      <View className="flex-row-reverse items-center gap-2">
        <View className="flex-1">
          <NumericField
            value={entered ?? 0}
            allowZero={typeof entered === "number"}
            onChangeValue={setTyped}
            onClear={() => setTyped(null)}
            mode="decimal"
            maxDecimals={3}
            editable={!disabled && !isSubmitting}
            accessibilityLabel="نقطهٔ سفارش"
            placeholder={baseUnitLabel?.trim() || "تعیین نشده"}
            InputComponent={SheetInput}
            style={{ ...numberStyle, color: colors.foreground }}
          />
        </View>
        <AppButton
          variant={isChanged && !disabled ? "primary" : "secondary"}
          className="min-h-12 min-w-[104px]"
          label={label}
          loadingLabel="در حال ثبت"
          accessibilityLabel={`${isSubmitting ? "در حال ثبت" : label} نقطهٔ سفارش`}
          loading={isSubmitting}
          disabled={disabled || stored === undefined || !isChanged}
          onPress={() => submit(entered ?? null)}
        />
      </View>
      {isClearing ? (
        <Text className="text-[12px] text-muted-foreground">
          با خالی گذاشتن این کادر، هشدار کم‌موجودی این کالا برداشته می‌شود.
        </Text>
      ) : null}
    </View>
  );
}
