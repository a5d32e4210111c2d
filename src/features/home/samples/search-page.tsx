/*
 * Draws a search page with a right-to-left text field under the shared sample header. The field is
 * controlled by the query state, and the same state decides whether the prompt below it is drawn.
 * The prompt shows while the query is empty and goes away with the first character typed.
 */
import Search from "lucide-react-native/icons/search";
import { useState } from "react";
import { ScrollView, TextInput, View } from "react-native";
import { Frosted } from "@/ui/frosted";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { SampleHeader } from "./sample-header";

export function SearchPage() {
  const { colors } = useTheme();
  // The prompt compares this with the empty string without trimming, so a single space already
  // hides it.
  const [query, setQuery] = useState("");
  return (
    <View className="flex-1 bg-background">
      <SampleHeader title="جستجو" note="محصولات و اطلاعات را جستجو کنید" />
      <Frosted className="mx-4">
        <View className="min-h-[52px] flex-row items-center gap-3 px-4">
          <Icon as={Search} color="mutedForeground" />
          <TextInput
            value={query}
            onChangeText={setQuery}
            accessibilityLabel="جستجو"
            placeholder="جستجو کنید..."
            placeholderTextColor={colors.mutedForeground}
            style={[INPUT, { color: colors.foreground }]}
          />
        </View>
      </Frosted>
      <ScrollView keyboardShouldPersistTaps="handled">
        {query === "" ? (
          <View className="items-center gap-2 px-8 py-16">
            <View className="mb-2 size-24 items-center justify-center rounded-full bg-accent-soft">
              <Icon as={Search} size={ICON_SIZE.xxl} color="accent" />
            </View>
            <Text className="text-center font-bold text-[17px]">چیزی را جستجو کنید</Text>
            <Text className="text-center text-[13px] text-muted-foreground">
              محصولات، دسته‌بندی‌ها و اطلاعات را پیدا کنید
            </Text>
          </View>
        ) : null}
      </ScrollView>
    </View>
  );
}

/**
 * The text colour is missing here because it comes from the theme at render time. minWidth 0 lets
 * the field shrink beside the icon, and as const keeps values such as "right" and "rtl" as the
 * literal types that the style prop accepts.
 */
const INPUT = {
  flex: 1,
  minWidth: 0,
  fontFamily: FONT.regular,
  fontSize: 14,
  textAlign: "right",
  writingDirection: "rtl",
  outlineWidth: 0,
} as const;
