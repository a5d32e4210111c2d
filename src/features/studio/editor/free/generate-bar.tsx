/*
 * Draws the bar with the generate button and an optional line of text above it. It keeps no state:
 * the caller decides when the button is disabled and whether a reason is shown.
 */
import Sparkles from "lucide-react-native/icons/sparkles";
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Text } from "@/ui/text";

type StudioGenerateBarProps = {
  label?: string;
  /**
   * Independent of `disabledReason`: the button can be disabled without any text, as during an
   * upload.
   */
  disabled: boolean;
  isGenerating: boolean;
  disabledReason?: string | null;
  onPress: () => void;
  /**
   * Space to keep free at the bottom edge. 10 is added to it, so 34 gives a padding of 44, and 0
   * still leaves 10.
   */
  bottomInset: number;
};

/** The free editor's button that starts a run, with `disabledReason` above the button. */
export function StudioGenerateBar({
  label = "ایجاد تصویر",
  disabled,
  isGenerating,
  disabledReason,
  onPress,
  bottomInset,
}: StudioGenerateBarProps) {
  return (
    <View className="gap-1.5 bg-surface px-4 pt-2" style={{ paddingBottom: bottomInset + 10 }}>
      {disabledReason ? (
        <Text numberOfLines={1} className="text-[11px] text-muted-foreground">
          {disabledReason}
        </Text>
      ) : null}
      <AppButton
        size="lg"
        label={label}
        icon={Sparkles}
        loading={isGenerating}
        loadingLabel="در حال پردازش..."
        disabled={disabled}
        onPress={onPress}
      />
    </View>
  );
}
