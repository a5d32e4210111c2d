/*
 * Lets a label carry a help text that opens beneath it. A component calls useOpenHelp once and
 * gives each LabelRow a key of its own. The row's button toggles that key, and the row shows its
 * box while the key is the open one.
 */
import CircleQuestionMark from "lucide-react-native/icons/circle-question-mark";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Tracks which of a component's help texts is open: at most one at a time. */
export function useOpenHelp<Key extends string>() {
  const [openHelp, setOpenHelp] = useState<Key | null>(null);
  const toggleHelp = (key: Key) => {
    haptic.selection();
    // With "a" open, pressing "b" closes "a" and opens "b", and pressing "b" again leaves null.
    // The updater form compares with the latest state, so quick presses don't act on an old value.
    setOpenHelp((open) => (open === key ? null : key));
  };
  return { openHelp, toggleHelp };
}

type HelpToggleProps = { label: string; hint: string; isOpen: boolean; onPress: () => void };

/**
 * The hint is set whether or not the box is open, so screen readers can offer the help text
 * without expanding it. The negative margin lets the large touch target take up less room beside
 * the label.
 */
export function HelpToggle({ label, hint, isOpen, onPress }: HelpToggleProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={hint}
      aria-expanded={isOpen}
      onPress={onPress}
      className="-m-2 size-10 items-center justify-center active:opacity-60"
    >
      <Icon as={CircleQuestionMark} size={18} color={isOpen ? "link" : "mutedForeground"} />
    </Pressable>
  );
}

export function HelpBox({ text }: { text: string }) {
  return (
    <View className="rounded-xl bg-accent-soft px-3 py-2.5">
      <Text className="text-[12px] text-accent-soft-foreground">{text}</Text>
    </View>
  );
}

type LabelRowProps = { label: string; helpText: string; isHelpOpen: boolean; onToggleHelp: () => void };

/** The label of a field or group, with a button that shows or hides its help text. */
export function LabelRow({ label, helpText, isHelpOpen, onToggleHelp }: LabelRowProps) {
  return (
    <View className="gap-2">
      <View className="flex-row-reverse items-center gap-1.5">
        <Text className="font-medium text-[13px] text-muted-foreground">{label}</Text>
        <HelpToggle label={`${label} برای چیست`} hint={helpText} isOpen={isHelpOpen} onPress={onToggleHelp} />
      </View>
      {isHelpOpen ? <HelpBox text={helpText} /> : null}
    </View>
  );
}
