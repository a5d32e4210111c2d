/*
 * Draws the dark mode control and one round preview for each available theme. The previews use
 * each theme's own colours, in the variant that matches the current mode, so they change when the
 * mode does. Pressing one passes its id to the theme provider, and the ring moves when the
 * provider reports a new `currentThemeId`.
 */
import { Pressable, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Text } from "@/ui/text";
import { DarkModeSegmentedControl } from "@/ui/theme/dark-mode-control";
import { useAppTheme } from "@/ui/theme/theme-provider";
import { useTheme } from "@/ui/theme/use-theme";
import { Divider } from "../kit/card";

/** Lets the user choose light, dark or automatic mode and a colour theme. Both are stored on this phone only. */
export function Themes() {
  const { isDark } = useTheme();
  const { currentThemeId, availableThemes, setThemeById } = useAppTheme();
  // The screen draws its own title instead of a header bar, so it must itself keep clear of the
  // status bar and the bottom edge.
  const insets = useSafeAreaInsets();
  return (
    <ScrollView
      className="flex-1 bg-background"
      contentContainerStyle={{ paddingTop: insets.top + 8, paddingBottom: insets.bottom + 24 }}
    >
      <View className="gap-1 px-4 py-3">
        <Text accessibilityRole="header" className="font-bold text-[20px]">
          تنظیمات ظاهری
        </Text>
        <Text className="text-[13px] text-muted-foreground">رنگ‌ها و ظاهر برنامه را شخصی‌سازی کنید</Text>
      </View>
      <Divider />
      <View className="gap-1 bg-overlay px-4 py-5">
        <Text className="font-bold text-[15px]">حالت نمایش</Text>
        <Text className="mb-3 text-[13px] text-muted-foreground">
          انتخاب حالت روشن، تاریک یا خودکار بر اساس سیستم
        </Text>
        <DarkModeSegmentedControl />
      </View>
      <Divider />
      <Text className="px-4 pt-5 pb-4 font-bold text-[15px]">انتخاب تم رنگی</Text>
      <View className="flex-row-reverse justify-evenly px-4">
        {availableThemes.map(({ id, name, config }) => (
          <ThemeCircle
            key={id}
            themeId={id}
            themeName={name}
            colors={previewColors((isDark ? config.dark : config.light) ?? config.light)}
            isActive={id === currentThemeId}
            onPress={() => void setThemeById(id)}
          />
        ))}
      </View>
    </ScrollView>
  );
}

type PreviewColors = { primary: string; secondary: string; tertiary: string };

/**
 * A theme need not define every colour. One that sets only `accent` is previewed with that accent
 * and the fixed green and amber below. A theme without a dark variant is previewed with its light
 * one, chosen by the caller.
 */
const previewColors = ({ colors }: { colors: Partial<Record<string, string>> }): PreviewColors => ({
  primary: colors.accent ?? "#006FEE",
  secondary: colors.success ?? "#17C964",
  tertiary: colors.warning ?? "#F5A524",
});

type ThemeCircleProps = {
  themeId: string;
  themeName: string;
  colors: PreviewColors;
  isActive: boolean;
  onPress: () => void;
};

/**
 * The disc is layered: `secondary` fills it, `primary` covers the top half and `tertiary` the
 * bottom right quarter, which leaves `secondary` visible at the bottom left. The ring is 68 wide
 * with a border of 2, so 64 remain inside and the 60 wide disc has a gap of 2 all round. An
 * inactive ring is transparent, not absent, so selecting a theme does not shift the layout.
 */
function ThemeCircle({ themeId, themeName, colors, isActive, onPress }: ThemeCircleProps) {
  return (
    <Pressable
      testID={`theme-${themeId}`}
      accessibilityRole="radio"
      accessibilityLabel={themeName}
      aria-checked={isActive}
      onPress={onPress}
      className="items-center gap-2 active:opacity-70"
    >
      <View
        className={`size-[68px] items-center justify-center rounded-full border-2 ${
          isActive ? "border-accent" : "border-transparent"
        }`}
      >
        <View
          className="size-[60px] overflow-hidden rounded-full"
          style={{ backgroundColor: colors.secondary }}
        >
          <View className="h-1/2 w-full" style={{ backgroundColor: colors.primary }} />
          <View className="absolute right-0 bottom-0 size-1/2" style={{ backgroundColor: colors.tertiary }} />
        </View>
      </View>
      <Text className="text-center text-[12px]">{themeName}</Text>
    </Pressable>
  );
}
