import { useEffect, useEffectEvent, useState } from "react";
import { View } from "react-native";
import { FieldNote } from "@/money/field-note";
import { MoneyField } from "@/money/money-field";
import { AppButton } from "@/ui/app-button";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

type LinePriceEditorProps = {
  name: string;
  price: number;
  onSave: (price: number) => void;
  onClose: () => void;
  onCode: (code: string) => void;
};

/**
 * Lets the user change the price of a cart line. The price is saved only when editing ends. Otherwise, a half-typed
 * price would be sent to the service and shown in the total.
 */
export function LinePriceEditor({ name, price, onSave, onClose, onCode }: LinePriceEditorProps) {
  const { colors } = useTheme();
  // Until something is typed the field follows the price, which the service may still change.
  const [changed, setChanged] = useState<number | null>();
  const typed = changed === undefined ? price : changed;
  const saveTyped = () => {
    if (typed && typed !== price) onSave(typed);
  };
  // Also save on unmount, because a field that unmounts while focused fires no blur event.
  const saveAtEnd = useEffectEvent(saveTyped);
  useEffect(() => () => saveAtEnd(), []);
  return (
    <View className="flex-row-reverse items-start gap-2">
      <View className="flex-1" onBlur={saveTyped}>
        <MoneyField
          accessibilityLabel={`قیمت ${name}`}
          value={typed}
          onChangeValue={setChanged}
          onClear={() => setChanged(null)}
          onCode={onCode}
          onEntered={saveTyped}
          allowZero
          showWords
          style={{
            borderWidth: 1,
            borderColor: colors.border,
            backgroundColor: colors.surface2,
            fontFamily: FONT.numMedium,
          }}
        />
        {typed === 0 && price !== 0 ? (
          <FieldNote alert className="text-danger-text">
            برای هدیه، تخفیف بدهید
          </FieldNote>
        ) : null}
      </View>
      <AppButton
        label="ثبت قیمت"
        variant="secondary"
        className="min-h-12"
        // Until something is typed, `typed` is the current price, and saving it would turn it into a manual price.
        disabled={!changed}
        onPress={() => {
          if (typed) onSave(typed);
          onClose();
        }}
      />
    </View>
  );
}
