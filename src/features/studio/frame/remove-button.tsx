/*
 * Renders an icon-only remove button whose touch area, `size-10`, is larger than the visible
 * `size-8` circle inside it.
 */
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";

/**
 * `label` is not drawn; it is what a screen reader announces. `className` goes on the outer touch
 * area, for instance to position it.
 */
type RemoveButtonProps = { label: string; disabled?: boolean; onPress: () => void; className?: string };

/** A round X button that removes a picture or sample. */
export const RemoveButton = ({ label, disabled = false, onPress, className }: RemoveButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    disabled={disabled}
    onPress={onPress}
    className={cn("size-10 items-center justify-center active:opacity-70", className)}
  >
    <View className="size-8 items-center justify-center rounded-full bg-surface">
      <Icon as={X} size={ICON_SIZE.sm} />
    </View>
  </Pressable>
);
