import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "../app-button";
import type { IconComponent } from "../icon";

type SheetFooterActionsProps = {
  /** Without it the sheet can only be closed. */
  primaryLabel?: string;
  onPrimaryPress?: () => void;
  primaryDisabled?: boolean;
  primaryTone?: "primary" | "danger";
  primaryIcon?: IconComponent;
  isSaving?: boolean;
  secondaryLabel?: string;
  onSecondaryPress?: () => void;
  secondaryDisabled?: boolean;
  testID?: string;
  /** Above the buttons. */
  children?: ReactNode;
};

/** The end of a sheet: its main button at the left, the way back beside it. */
export function SheetFooterActions(props: SheetFooterActionsProps) {
  const { primaryLabel, secondaryLabel, isSaving = false, testID, children } = props;
  const bottomInset = useSafeAreaInsets().bottom;
  return (
    <View
      testID={testID}
      className="gap-2.5 border-border px-5 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: Math.max(bottomInset, 12) + 4 }}
    >
      {children}
      {primaryLabel || secondaryLabel ? (
        <View className="flex-row-reverse gap-3">
          {secondaryLabel ? (
            <AppButton
              variant="secondary"
              size="lg"
              label={secondaryLabel}
              disabled={isSaving || props.secondaryDisabled}
              onPress={props.onSecondaryPress}
              className="shrink grow"
            />
          ) : null}
          {primaryLabel ? (
            <AppButton
              variant={props.primaryTone}
              icon={props.primaryIcon}
              size="lg"
              label={primaryLabel}
              loading={isSaving}
              disabled={props.primaryDisabled}
              onPress={props.onPrimaryPress}
              className="shrink grow-[2]"
            />
          ) : null}
        </View>
      ) : null}
    </View>
  );
}
