/*
 * A quantity field with an optional unit box and an optional switch for unlimited stock. Both
 * values are controlled by the parent: typing and switching only call back, and the new state
 * arrives through the props. The field is locked while the stock is unlimited, while the caller
 * forbids editing, or while a change of the stock limits is being saved.
 */
import { useIsMutating } from "@tanstack/react-query";
import { View } from "react-native";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { NumericField } from "@/money/numeric-field";
import { AppSwitch } from "@/ui/form/app-switch";
import { haptic } from "@/ui/haptic";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { inventoryLimitKeys } from "./inventory-limits";

/**
 * The hint in the empty field, chosen by the kind of unit. Without a unit type, the general word
 * for stock is used.
 */
const PLACEHOLDERS: Record<UnitType, string> = {
  COUNT: "تعداد",
  WEIGHT: "وزن",
  LENGTH: "طول",
  VOLUME: "حجم",
};

type InventoryInputProps = {
  value: number | undefined;
  /** Called with the new total stock, never with the difference. */
  onChangeValue: (value: number) => void;
  /** Called when the input is emptied, in place of `onChangeValue(0)`. */
  onClear?: () => void;
  /** Displays a value of 0 as "۰" instead of leaving the input empty. */
  allowZero?: boolean;
  /**
   * Shown in a box beside the field. A label that is missing or only spaces leaves the box out.
   */
  unitLabel?: string;
  /**
   * Affects only the placeholder. Up to three decimals are accepted for every unit type.
   */
  unitType?: UnitType | null;
  /**
   * Applies to the quantity field alone; the switch for unlimited stock does not depend on it.
   */
  editable?: boolean;
  accessibilityLabel?: string;
  /**
   * Lets the user operate the switch. If this is false but `infiniteInventory` is true, the switch
   * is still displayed, disabled, to explain why the field is locked.
   */
  allowInfiniteInventory?: boolean;
  infiniteInventory?: boolean;
  /**
   * Without this callback the switch is disabled even if `allowInfiniteInventory` is true.
   */
  onInfiniteInventoryChange?: (isInfinite: boolean) => void;
  infiniteInventoryAccessibilityLabel?: string;
};

export function InventoryInput({
  value,
  onChangeValue,
  onClear,
  allowZero = false,
  unitLabel,
  unitType,
  editable = true,
  accessibilityLabel = "موجودی",
  allowInfiniteInventory = false,
  infiniteInventory = false,
  onInfiniteInventoryChange,
  infiniteInventoryAccessibilityLabel = "موجودی نامحدود",
}: InventoryInputProps) {
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  // When the user chooses another branch, the minimum stock is saved before the branch changes. The input is disabled
  // meanwhile, because a quantity typed now would still be entered for the old branch.
  const isBranchHeld = useIsMutating({ mutationKey: inventoryLimitKeys.all }) > 0;
  // Unlimited stock locks the field but not the switch, otherwise the user could not turn it off
  // again. A locked field is also dimmed to 60%.
  const mayEdit = editable && !infiniteInventory && !isBranchHeld;
  const unit = unitLabel?.trim();
  return (
    <View className="gap-3">
      <View className="flex-row-reverse items-center gap-2">
        <View className="flex-1" style={mayEdit ? undefined : { opacity: 0.6 }}>
          <NumericField
            value={value}
            onChangeValue={onChangeValue}
            onClear={onClear}
            mode="decimal"
            maxDecimals={3}
            allowZero={allowZero}
            editable={mayEdit}
            placeholder={unitType ? PLACEHOLDERS[unitType] : "موجودی"}
            accessibilityLabel={accessibilityLabel}
            InputComponent={SheetInput}
            style={{ ...numberStyle, color: colors.foreground }}
          />
        </View>
        {unit ? (
          <View className="h-12 justify-center rounded-xl bg-surface-tertiary px-3">
            <Text numberOfLines={1} className="text-[13px]">
              {unit}
            </Text>
          </View>
        ) : null}
      </View>
      {allowInfiniteInventory || infiniteInventory ? (
        <View className="min-h-11 flex-row-reverse items-center justify-between gap-3">
          <Text>موجودی نامحدود</Text>
          <AppSwitch
            accessibilityLabel={infiniteInventoryAccessibilityLabel}
            isSelected={infiniteInventory}
            isDisabled={!allowInfiniteInventory || !onInfiniteInventoryChange}
            onSelectedChange={(selected) => {
              haptic.selection();
              onInfiniteInventoryChange?.(selected);
            }}
          />
        </View>
      ) : null}
    </View>
  );
}
