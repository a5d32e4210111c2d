import ChevronLeft from "lucide-react-native/icons/chevron-left";
import Palette from "lucide-react-native/icons/palette";
import Sparkles from "lucide-react-native/icons/sparkles";
import { Pressable, ScrollView, View } from "react-native";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";

export function ChatSettings() {
  const goBack = useSafeBack("/(tabs)/assistant");
  const { setThemeOpen, setSkillsOpen } = useUiOverlayStore.getState();
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader title="تنظیمات گفتگو" rightAction={<HeaderBackButton onPress={goBack} />} />
      <ScrollView>
        <SettingsItem
          icon={Palette}
          title="تنظیمات ظاهری"
          subtitle="تم و حالت شب"
          onPress={() => setThemeOpen(true)}
        />
        <SettingsItem
          icon={Sparkles}
          title="مهارت‌ها"
          subtitle="وضعیت مهارت‌ها"
          onPress={() => setSkillsOpen(true)}
        />
      </ScrollView>
    </View>
  );
}

type SettingsItemProps = { icon: IconComponent; title: string; subtitle?: string; onPress: () => void };

export function SettingsItem({ icon, title, subtitle, onPress }: SettingsItemProps) {
  const { isDark } = useTheme();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      onPress={onPress}
      className="flex-row-reverse items-center gap-3 border-border border-b px-4 py-3.5 active:opacity-70"
    >
      <View className="size-9 items-center justify-center rounded-xl bg-accent-soft">
        <Icon as={icon} color={isDark ? "accentSoftForeground" : "accent"} />
      </View>
      <View className="flex-1">
        <Text className="font-medium text-[14px]">{title}</Text>
        {subtitle ? <Text className="text-[12px] text-muted-foreground">{subtitle}</Text> : null}
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
