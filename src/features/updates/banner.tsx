/*
 * Draws a notice card with an action button and a second button for putting the notice off. It
 * keeps no state: the component that renders it decides how long it stays and what both presses
 * do.
 */
import { Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AppButton } from "@/ui/app-button";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type BannerProps = {
  icon: IconComponent;
  title: string;
  /**
   * If this is missing or empty, its line is left out. Longer text is cut after two lines.
   */
  note?: string;
  actionLabel: string;
  onAction: () => void;
  onDismiss: () => void;
};

/** Floats above the current screen, at its top edge. */
export function Banner({ icon, title, note, actionLabel, onAction, onDismiss }: BannerProps) {
  // The card is positioned absolutely, so the inset is added by hand: an inset of 47 puts it at
  // 55.
  const { top } = useSafeAreaInsets();
  return (
    <View
      accessibilityLiveRegion="polite"
      className="absolute inset-x-3 z-50 flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3 shadow-lg"
      style={{ top: top + 8 }}
    >
      <Icon as={icon} color="accent" />
      <View className="min-w-0 flex-1">
        <Text className="font-medium text-[13px]">{title}</Text>
        {note ? (
          <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
            {note}
          </Text>
        ) : null}
      </View>
      <AppButton
        className="min-h-9 px-3"
        labelClassName="text-[13px]"
        label={actionLabel}
        onPress={onAction}
      />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بعداً"
        hitSlop={8}
        onPress={onDismiss}
        className="active:opacity-70"
      >
        <Text className="text-[13px] text-muted-foreground">بعداً</Text>
      </Pressable>
    </View>
  );
}
