import { View } from "react-native";
import { AppButton } from "../app-button";
import { ICON_SIZE, Icon, type IconComponent } from "../icon";
import { Text } from "../text";

type EmptyStateProps = {
  icon: IconComponent;
  title: string;
  /** What to do about it. */
  message?: string;
  actionLabel?: string;
  onAction?: () => void;
};

/** In place of a list or screen that has nothing to show. */
export function EmptyState({ icon, title, message, actionLabel, onAction }: EmptyStateProps) {
  return (
    <View className="items-center gap-2 px-8 py-12">
      <Icon as={icon} size={ICON_SIZE.xxl} color="mutedForeground" />
      <Text className="mt-2 font-bold text-[15px] text-center">{title}</Text>
      {message ? <Text className="text-[13px] text-center text-muted-foreground">{message}</Text> : null}
      {actionLabel && onAction ? (
        <AppButton variant="outline" className="mt-3 px-6" label={actionLabel} onPress={onAction} />
      ) : null}
    </View>
  );
}
