/*
 * Fills the space of a list with a centred icon, title and description from the caller, above a
 * fixed badge that says "coming soon". It keeps no state and loads no data.
 */
import Bell from "lucide-react-native/icons/bell";
import { View } from "react-native";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";

type PlaceholderListProps = { title: string; icon: IconComponent; description: string };

/** Stands for a section that is announced but not open yet. */
export function PlaceholderList({ title, icon, description }: PlaceholderListProps) {
  // `flex-1` takes the height that the parent leaves; without it the column would be only as tall
  // as its content and could not be centred vertically.
  return (
    <View className="flex-1 items-center justify-center gap-3 p-8">
      <View className="size-20 items-center justify-center rounded-2xl bg-accent-soft">
        <Icon as={icon} size={ICON_SIZE.xxl} color="accentSoftForeground" />
      </View>
      <Text className="font-bold text-[17px] text-center">{title}</Text>
      <Text className="max-w-[260px] text-[13px] text-center text-muted-foreground">{description}</Text>
      <View className="rounded-full bg-warning/20 px-3 py-1">
        <Text className="font-medium text-[12px] text-warning-text">به زودی...</Text>
      </View>
      <TextLink icon={Bell} label="اطلاع‌رسانی زمان راه‌اندازی" onPress={() => {}} />
    </View>
  );
}
