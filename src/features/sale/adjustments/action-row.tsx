/*
 * Lays out a wide primary button beside a secondary one that takes half its share of the width.
 * `pending` puts the primary button in its loading state and hides its label, but does not affect
 * the secondary button, so the way back stays open during a request.
 */
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";

type ActionRowProps = {
  primaryLabel: string;
  onPrimary: () => void;
  disabled?: boolean;
  pending?: boolean;
  secondaryLabel: string;
  onSecondary: () => void;
};

/** The next step and the way back. */
export function ActionRow(props: ActionRowProps) {
  const { primaryLabel, onPrimary, disabled, pending = false, secondaryLabel, onSecondary } = props;
  return (
    <View className="flex-row-reverse gap-3">
      <AppButton
        label={primaryLabel}
        onPress={onPrimary}
        disabled={disabled}
        loading={pending}
        className="min-h-12 flex-[2]"
        labelClassName={pending ? "hidden" : "font-bold"}
      />
      <AppButton
        variant="secondary"
        label={secondaryLabel}
        onPress={() => {
          // The vibration is added for the secondary button only; a caller that wants one for the
          // primary action triggers it in `onPrimary`.
          haptic.impact();
          onSecondary();
        }}
        className="min-h-12 flex-1"
      />
    </View>
  );
}
