/*
 * Draws one option of a radio group whose selection is held by the caller. `isSelected` drives the
 * border, the mark and the accessible state, and a press only reports back through `onSelect`, so
 * the caller must deselect the other options.
 */
import Check from "lucide-react-native/icons/check";
import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";

type OptionBoxProps = {
  title: string;
  caption: string;
  icon?: IconComponent;
  isSelected: boolean;
  /**
   * Blocks only the radio itself. `children` are still drawn and must be disabled separately.
   */
  disabled: boolean;
  onSelect: () => void;
  /** Further choices that belong to this option. */
  children?: ReactNode;
};

/** A radio button with a title and a caption that explains the option. */
export function OptionBox({
  title,
  caption,
  icon,
  isSelected,
  disabled,
  onSelect,
  children,
}: OptionBoxProps) {
  // `children` sit outside the `Pressable`, so pressing a nested choice does not also select this
  // option, and screen readers can reach the nested choices as separate elements.
  return (
    <View
      className={cn(
        "gap-3 rounded-xl border bg-surface p-3",
        isSelected ? "border-warning" : "border-border",
      )}
    >
      <Pressable
        accessibilityRole="radio"
        accessibilityLabel={title}
        accessibilityHint={caption}
        aria-checked={isSelected}
        disabled={disabled}
        onPress={withSelection(onSelect)}
        className="min-h-11 flex-row-reverse gap-3 active:opacity-75"
      >
        <RadioMark isOn={isSelected} />
        <View className="min-w-0 flex-1 gap-0.5">
          <View className="flex-row-reverse items-center gap-1.5">
            {icon ? <Icon as={icon} size={16} /> : null}
            <Text className="shrink font-bold">{title}</Text>
          </View>
          <Text className="text-[12px] text-muted-foreground">{caption}</Text>
        </View>
      </Pressable>
      {children}
    </View>
  );
}

/**
 * Purely visual: the `Pressable` around it announces the selection through `aria-checked`.
 */
const RadioMark = ({ isOn }: { isOn: boolean }) => (
  <View
    className={cn(
      "mt-0.5 size-5 items-center justify-center rounded-full border",
      isOn ? "border-warning bg-warning" : "border-muted-foreground",
    )}
  >
    {isOn ? <Icon as={Check} size={13} strokeWidth={3} color="warningForeground" /> : null}
  </View>
);
