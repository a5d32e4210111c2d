import { Pressable, View } from "react-native";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import type { MessageActionItem } from "./message-action";

type MessageQuickActionsProps = { actions: MessageActionItem[]; onSelect: (key: string) => void };

/** The row of icon buttons below an assistant's message, for actions such as copying it. */
export const MessageQuickActions = ({ actions, onSelect }: MessageQuickActionsProps) => (
  <View className="flex-row-reverse">
    {actions.map(({ key, title, icon, disabled = false, active = false }) => (
      <Pressable
        key={key}
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-disabled={disabled}
        aria-selected={active}
        disabled={disabled}
        onPress={withSelection(() => onSelect(key))}
        className="size-10 items-center justify-center"
        style={({ pressed }) => ({ opacity: disabled ? 0.45 : pressed ? 0.6 : 1 })}
      >
        <Icon as={icon} size={ICON_SIZE.sm} color={active ? "accent" : "mutedForeground"} />
      </Pressable>
    ))}
  </View>
);
