/*
 * Provides a row with an icon, a label and an optional check, and the frame that holds several of
 * them together. The row keeps no state: the caller decides whether it is selected and what a
 * press does.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Rows that belong together. */
export const ACTION_GROUP = "overflow-hidden rounded-2xl border border-border bg-surface";

type ActionRowProps = {
  icon: IconComponent;
  label: string;
  onPress: () => void;
  /**
   * "danger" colours the icon and the label; the press works the same.
   */
  tone?: "default" | "danger";
  /**
   * Left undefined for a plain action, so that screen readers are given no selection state for it.
   */
  isSelected?: boolean;
};

/** One thing that can be done with a picture. */
export function ActionRow({ icon, label, onPress, tone = "default", isSelected }: ActionRowProps) {
  const isDanger = tone === "danger";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-selected={isSelected}
      onPress={() => {
        // Comes before the action, so that the user feels the press even if the action takes long
        // or fails.
        haptic.selection();
        onPress();
      }}
      className="min-h-14 flex-row-reverse items-center gap-3 px-4 active:opacity-70"
    >
      <View className="size-9 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={icon} size={ICON_SIZE.sm} color={isDanger ? "danger" : "foreground"} />
      </View>
      <Text className={cn("flex-1", isDanger && "text-danger-text")}>{label}</Text>
      {isSelected ? <Icon as={Check} size={ICON_SIZE.sm} color="accent" /> : null}
    </Pressable>
  );
}
