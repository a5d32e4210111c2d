import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "../app-button";
import type { IconComponent } from "../icon";
import { useDoubleTapGuard } from "../use-double-tap-guard";

type SheetButtonsProps = {
  /** Without a label there is no main button. */
  primaryLabel?: string;
  onPrimaryPress?: () => void;
  primaryDisabled?: boolean;
  primaryTone?: "primary" | "danger";
  primaryIcon?: IconComponent;
  isSaving?: boolean;
  secondaryLabel?: string;
  onSecondaryPress?: () => void;
  secondaryDisabled?: boolean;
};

/** The main button at the left, and a secondary one, such as cancel or back, at its right. */
export function SheetButtons(props: SheetButtonsProps) {
  const { primaryLabel, secondaryLabel, isSaving = false } = props;
  if (!primaryLabel && !secondaryLabel) return null;
  return (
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
  );
}

type SheetFooterActionsProps = SheetButtonsProps & {
  testID?: string;
  /** Above the buttons. */
  children?: ReactNode;
};

/** The footer of a sheet, below its scrolling content. */
export function SheetFooterActions({ testID, children, ...buttons }: SheetFooterActionsProps) {
  const bottomInset = useSafeAreaInsets().bottom;
  const pointerEvents = useDoubleTapGuard();
  return (
    <View
      testID={testID}
      pointerEvents={pointerEvents}
      className="gap-2.5 border-border px-5 pt-3"
      style={{ borderTopWidth: StyleSheet.hairlineWidth, paddingBottom: Math.max(bottomInset, 12) + 4 }}
    >
      {children}
      <SheetButtons {...buttons} />
    </View>
  );
}
