/*
 * Draws a bordered box whose header button shows or hides the children. Hidden children are not
 * rendered at all, so local state inside them is lost on closing. Values that must outlast that
 * belong in the parent, as the options of the editor do.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { type ReactNode, useState } from "react";
import { Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** A box for fields that are seldom needed. It is collapsed until the user opens it. */
export function AdvancedBox({ children }: { children: ReactNode }) {
  // Kept per mount, so the box is closed again when the settings around it are mounted anew.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View className="rounded-2xl border border-border">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="پیشرفته"
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        className="h-11 flex-row-reverse items-center justify-between px-3 active:opacity-70"
      >
        <Text className="font-medium text-[13px]">پیشرفته</Text>
        <View style={{ transform: [{ rotate: isOpen ? "180deg" : "0deg" }] }}>
          <Icon as={ChevronDown} color="mutedForeground" />
        </View>
      </Pressable>
      {isOpen ? <View className="gap-3 px-3 pb-3">{children}</View> : null}
    </View>
  );
}
