/*
 * Shows the brand and a card of facts about the installed release. The facts come from
 * `useAppRelease`, and each becomes one `ReleaseRow`. Rows draw their own divider, so the screen
 * has to tell the bottom one that it is last. Which row that is depends on whether the app uses a
 * server other than the default.
 */
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { API_URL, DEFAULT_API_URL } from "@/core/http/server-address";
import { useDeveloperMenuTaps } from "@/features/sign-in/use-developer-menu-taps";
import { BrandLockup } from "@/ui/brand-mark";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { Text } from "@/ui/text";
import type { ThemeColors } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { useAppRelease } from "./use-app-release";

/**
 * Stands in for the release time and the elapsed time when they are empty. The version has no such
 * text: its row is left out.
 */
const UNKNOWN = "در این محیط در دسترس نیست";

export function AboutScreen() {
  const { colors } = useTheme();
  const goBack = useSafeBack();
  // Counts presses on the logo. The logo is not exposed as a button to screen readers and takes no
  // keyboard focus, so the tap target stays unannounced.
  const countTap = useDeveloperMenuTaps();
  const { version, buildNumber, releaseDateTime, elapsedSinceRelease } = useAppRelease();
  // Decides two things that must agree: whether the server row is shown, and whether the elapsed
  // time row above it is the last one. If they differed, the card would end in a divider or lack
  // one between its last two rows.
  const isElsewhere = API_URL !== DEFAULT_API_URL;
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader title="درباره پارمل" rightAction={<HeaderBackButton onPress={goBack} />} />
      <ScrollView contentContainerClassName="items-center gap-8 px-6 pt-14 pb-10">
        <View className="items-center gap-4">
          <Pressable accessible={false} tabIndex={-1} onPress={countTap}>
            <BrandLockup size={80} />
          </Pressable>
          <Text className="font-medium text-[24px] leading-[41px] text-center text-muted-foreground">
            سوپر سرویس هوشمند فروش
          </Text>
        </View>
        <View className="w-full rounded-2xl border border-border bg-surface">
          {version ? (
            <ReleaseRow
              colors={colors}
              label="نسخه برنامه"
              value={buildNumber ? `${version} · ساخت ${buildNumber}` : version}
            />
          ) : null}
          <ReleaseRow colors={colors} label="زمان انتشار" value={releaseDateTime || UNKNOWN} />
          <ReleaseRow
            colors={colors}
            label="مدت گذشته از انتشار"
            value={elapsedSinceRelease || UNKNOWN}
            last={!isElsewhere}
          />
          {isElsewhere ? <ReleaseRow colors={colors} label="سرور" value={API_URL} last /> : null}
        </View>
      </ScrollView>
    </View>
  );
}

type ReleaseRowProps = { label: string; value: string; colors: ThemeColors; last?: boolean };

/**
 * When `last` is true the style is `false`, which React Native ignores.
 */
function ReleaseRow({ label, value, colors, last = false }: ReleaseRowProps) {
  return (
    <View
      className="gap-1 px-4 py-3.5"
      style={!last && { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.divider }}
    >
      <Text className="text-[12px] leading-[18px] text-muted-foreground">{label}</Text>
      <Text className="font-num leading-[22px]">{value}</Text>
    </View>
  );
}
