import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "../app-button";
import { haptic } from "../haptic";
import { SheetPrimaryButton } from "./sheet-primary-button";

type SheetFooterActionsProps = {
  primaryLabel: string;
  onPrimaryPress: () => void;
  primaryDisabled?: boolean;
  secondaryLabel: string;
  onSecondaryPress: () => void;
  secondaryDisabled?: boolean;
};

/** Two buttons that stay under the scrolling body of a sheet. */
export function SheetFooterActions(props: SheetFooterActionsProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <View
      className="flex-row-reverse gap-3 border-border px-5 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: Math.max(bottomInset, 12) + 4 }}
    >
      <SheetPrimaryButton
        label={props.primaryLabel}
        disabled={props.primaryDisabled}
        onPress={() => {
          haptic.selection();
          props.onPrimaryPress();
        }}
        className="flex-[2]"
      />
      <AppButton
        variant="secondary"
        label={props.secondaryLabel}
        disabled={props.secondaryDisabled}
        onPress={props.onSecondaryPress}
        className="min-h-12 flex-1 bg-surface"
      />
    </View>
  );
}
