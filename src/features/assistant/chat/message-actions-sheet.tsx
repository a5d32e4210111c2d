import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { MessageActionItem } from "./message-action";

type MessageActionsSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  actions: MessageActionItem[];
  /** The owner closes the sheet. */
  onSelect: (key: string) => void;
};

export function MessageActionsSheet({ isOpen, onOpenChange, actions, onSelect }: MessageActionsSheetProps) {
  const { isDark } = useTheme();
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="گزینه‌ها">
      <View>
        {actions.map(({ key, title, icon, disabled = false, active = false }, index) => (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityLabel={title}
            aria-disabled={disabled}
            aria-selected={active}
            disabled={disabled}
            onPress={() => onSelect(key)}
            className={cn(
              "min-h-[52px] flex-row-reverse items-center gap-3 px-2 active:opacity-60",
              index > 0 && "border-separator border-t",
              active && "rounded-xl bg-accent-soft",
            )}
            style={disabled && { opacity: 0.4 }}
          >
            <Icon as={icon} color={isDark ? "link" : "accent"} />
            <Text className="text-[14px]">{title}</Text>
          </Pressable>
        ))}
      </View>
    </AppSheet>
  );
}
