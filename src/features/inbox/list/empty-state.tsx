import MessagesSquare from "lucide-react-native/icons/messages-square";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type EmptyStateProps = { title: string; text?: string; actionLabel?: string; onAction?: () => void };

/** Shown if there are no conversations, if they or their messages failed to load, or if the user may not see them. */
export const EmptyState = ({ title, text, actionLabel, onAction }: EmptyStateProps) => (
  <View className="items-center gap-2 px-8 py-16">
    <View className="mb-2 size-[72px] items-center justify-center rounded-2xl bg-surface-tertiary">
      <Icon as={MessagesSquare} size={ICON_SIZE.xl} color="mutedForeground" />
    </View>
    <Text className="text-center font-bold text-[15px]">{title}</Text>
    {text ? <Text className="text-center text-[13px] text-muted-foreground">{text}</Text> : null}
    {actionLabel && onAction ? (
      <AppButton
        variant="outline"
        icon={RefreshCw}
        className="mt-3 px-6"
        labelClassName="text-link"
        label={actionLabel}
        onPress={onAction}
      />
    ) : null}
  </View>
);
