import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleX from "lucide-react-native/icons/circle-x";
import Search from "lucide-react-native/icons/search";
import { type ReactNode, useEffect } from "react";
import { Keyboard, StyleSheet, TextInput, View } from "react-native";
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { isCertainlyBarcode } from "@/domain/catalog/scanned-code";
import { plainText } from "@/domain/text/pasted";
import { typingDirection } from "@/domain/text/persian";
import { ICON_SIZE, Icon } from "../icon";
import { FONT } from "../theme/fonts";
import { BRAND_EASING, MOTION_TIMING } from "../theme/motion";
import { useTheme } from "../theme/use-theme";
import { MobileScreenHeaderActionButton } from "./screen-header";
import { useSearchBack } from "./use-search-back";

export type HeaderSearch = {
  query: string;
  onChange: (query: string) => void;
  open: boolean;
  onOpenChange: (open: boolean) => void;
};

/** The search field that takes the place of a header's title and buttons. */
export function HeaderSearchRow({
  query,
  onChange,
  open,
  onOpenChange,
  placeholder,
}: HeaderSearch & { placeholder: string }) {
  const { colors } = useTheme();
  const search = (text: string) => {
    onOpenChange(true);
    onChange(plainText(text));
  };
  const close = () => {
    Keyboard.dismiss();
    onChange("");
    onOpenChange(false);
  };
  useSearchBack(true, close);
  return (
    <View className="min-h-12 flex-row-reverse items-center gap-3">
      <MobileScreenHeaderActionButton accessibilityLabel="بستن جستجو" hitSlop={2} onPress={close}>
        <Icon as={ArrowRight} size={ICON_SIZE.lg} />
      </MobileScreenHeaderActionButton>
      <View className="min-h-12 flex-1 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3">
        <Icon as={Search} color="mutedForeground" />
        <TextInput
          value={query}
          onChangeText={search}
          placeholder={placeholder}
          placeholderTextColor={colors.mutedForeground}
          accessibilityLabel={placeholder}
          autoFocus={open}
          // Selects a scanned code on focus, so that the next one from the hand scanner replaces it.
          selectTextOnFocus={isCertainlyBarcode(query)}
          returnKeyType="search"
          submitBehavior="blurAndSubmit"
          style={[styles.searchInput, { color: colors.foreground, writingDirection: typingDirection(query) }]}
        />
        {query === "" ? null : (
          <MobileScreenHeaderActionButton
            accessibilityLabel="پاک کردن جستجو"
            hitSlop={2}
            onPress={() => search("")}
          >
            <Icon as={CircleX} color="mutedForeground" />
          </MobileScreenHeaderActionButton>
        )}
      </View>
    </View>
  );
}

/** The header button that opens the search field. */
export function HeaderSearchButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <MobileScreenHeaderActionButton
      accessibilityLabel={label}
      hitSlop={2}
      onPress={onPress}
      style={{ borderRadius: 12, backgroundColor: colors.accentSoft }}
    >
      <Icon as={Search} color="accentSoftForeground" />
    </MobileScreenHeaderActionButton>
  );
}

/**
 * Fades a header row in. Does not use Reanimated's `entering`, because that hides the row at first, and a browser does
 * not focus a hidden input.
 */
export function FadeInRow({ children }: { children: ReactNode }) {
  const opacity = useSharedValue(0);
  const look = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useEffect(() => {
    opacity.set(
      withTiming(1, {
        duration: MOTION_TIMING.micro,
        easing: BRAND_EASING,
        reduceMotion: ReduceMotion.System,
      }),
    );
  }, [opacity]);
  return <Animated.View style={look}>{children}</Animated.View>;
}

const styles = StyleSheet.create({
  searchInput: {
    flex: 1,
    minWidth: 0,
    height: 46,
    paddingVertical: 0,
    outlineStyle: "solid",
    outlineWidth: 0,
    fontFamily: FONT.regular,
    fontSize: 16,
    lineHeight: 24,
    textAlign: "right",
  },
});
