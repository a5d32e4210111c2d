import { View } from "react-native";
import { AppButton } from "./app-button";
import { BottomBar } from "./bottom-bar";
import { Text } from "./text";

type OrderActionBarProps = {
  label?: string;
  tone?: "accent" | "danger";
  onPress?: () => void;
  isSaving?: boolean;
  isSuccess?: boolean;
  disabled?: boolean;
  /** Above the button. */
  metaLine?: string;
  /** Shown instead of the button if there is no next step. */
  terminalLabel?: string;
  onMeasure?: (height: number) => void;
};

/** The bar at the bottom of an order or invoice, with the button for its next step. */
export function OrderActionBar(props: OrderActionBarProps) {
  const {
    label,
    tone,
    onPress,
    isSaving,
    isSuccess,
    disabled,
    metaLine,
    terminalLabel = "",
    onMeasure,
  } = props;
  return (
    <BottomBar onMeasure={onMeasure} className="absolute inset-x-0 bottom-0 gap-2">
      {label ? (
        <>
          {metaLine ? (
            <Text numberOfLines={1} className="font-num text-center text-[12px] text-muted-foreground">
              {metaLine}
            </Text>
          ) : null}
          <AppButton
            size="lg"
            variant={tone === "danger" ? "danger" : "primary"}
            label={label}
            loading={isSaving}
            done={isSuccess}
            disabled={disabled}
            onPress={onPress}
            labelClassName="font-num-bold"
          />
        </>
      ) : (
        <View className="min-h-11 items-center justify-center rounded-xl bg-surface-secondary px-4 py-2">
          <Text className="text-center text-muted-foreground">{terminalLabel}</Text>
        </View>
      )}
    </BottomBar>
  );
}
