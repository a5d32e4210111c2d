/*
 * Offers a quick dark mode switch and a row that leads to the themes screen. Whether the sheet is
 * open belongs to the parent, so both actions end by asking it to close through `onOpenChange`.
 * The switch, its caption and the sun and moon icons all follow `isDark` from the theme, with no
 * local copy that could drift from it.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import Moon from "lucide-react-native/icons/moon";
import Sun from "lucide-react-native/icons/sun";
import { Pressable, View } from "react-native";
import { AppSwitch } from "@/ui/form/app-switch";
import { Icon } from "@/ui/icon";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { useAppTheme } from "@/ui/theme/theme-provider";
import { useTheme } from "@/ui/theme/use-theme";
import { SettingsCard } from "../kit/card";

type ThemeBottomSheetProps = { isOpen: boolean; onOpenChange: (open: boolean) => void };

/** Lets the user switch dark mode on or off, and links to the full theme settings. */
export default function ThemeBottomSheet({ isOpen, onOpenChange }: ThemeBottomSheetProps) {
  const { isDark } = useTheme();
  const { setColorScheme } = useAppTheme();
  const router = useRouter();
  // Ignores the value reported by the switch and flips the mode now in effect: from dark it sets
  // "light", otherwise "dark". It cannot choose the automatic mode, which the themes screen
  // offers. The sheet closes only after the change has resolved; if that rejects, it stays open.
  const switchMode = async () => {
    await setColorScheme(isDark ? "light" : "dark");
    onOpenChange(false);
  };
  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="تنظیمات ظاهری">
      <SettingsCard className="flex-row-reverse items-center gap-3">
        <View className="min-w-0 flex-1">
          <Text className="font-medium">حالت شب</Text>
          <Text className="text-[12px] text-muted-foreground">
            {isDark ? "در حال حاضر فعال است" : "در حال حاضر غیرفعال است"}
          </Text>
        </View>
        <View className="flex-row items-center gap-2">
          <Icon as={Sun} color={isDark ? "mutedForeground" : "foreground"} />
          <AppSwitch
            accessibilityLabel="حالت شب"
            isSelected={isDark}
            onSelectedChange={() => void switchMode()}
          />
          <Icon as={Moon} color={isDark ? "foreground" : "mutedForeground"} />
        </View>
      </SettingsCard>
      <Pressable
        accessibilityRole="button"
        onPress={() => {
          // Closing comes first, so that the sheet does not stay open over the screen pushed next.
          onOpenChange(false);
          router.push("/themes");
        }}
        className="active:opacity-70"
      >
        <SettingsCard className="flex-row-reverse items-center gap-3">
          <View className="min-w-0 flex-1">
            <Text className="font-medium">حالت نمایش و رنگ‌ها</Text>
            <Text className="text-[12px] text-muted-foreground">روشن، تاریک یا مطابق سیستم</Text>
          </View>
          <Icon as={ChevronLeft} color="mutedForeground" />
        </SettingsCard>
      </Pressable>
    </AppSheet>
  );
}
