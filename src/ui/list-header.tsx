/*
 * Draws the header of a list tab as either a title with buttons or a search field, and fades in
 * whichever form has just appeared. It keeps no search state itself: the query and the open flag
 * come from the parent, and presses and typing go back through the callbacks, so the header
 * changes form once the parent passes new props. Either an open flag or leftover query text is
 * enough to show the search field. Closing the search therefore has to reset both, while editing
 * the text sets the flag again.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import CircleX from "lucide-react-native/icons/circle-x";
import Funnel from "lucide-react-native/icons/funnel";
import Plus from "lucide-react-native/icons/plus";
import Search from "lucide-react-native/icons/search";
import { type ReactNode, useEffect } from "react";
import { Keyboard, StyleSheet, TextInput, View } from "react-native";
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { FONT } from "./fonts";
import { MobileHeaderContent, TabHeaderFrame } from "./header-content";
import { ICON_SIZE, Icon, type IconComponent } from "./icon";
import { BRAND_EASING, MOTION_TIMING } from "./motion";
import { MobileScreenHeaderActionButton } from "./screen-header";
import { useTheme } from "./use-theme";

type MobileListHeaderProps = {
  title: string;
  icon?: IconComponent;
  titleControl?: ReactNode;
  searchQuery: string;
  onSearchChange: (query: string) => void;
  /**
   * Also decides whether the search field takes the focus when it appears.
   */
  searchOpen: boolean;
  onSearchOpenChange: (open: boolean) => void;
  searchPlaceholder?: string;
  /**
   * Without this handler the title row has no filter button; `onAddPress` works the same way for
   * the add button.
   */
  onFilterPress?: () => void;
  filterActive?: boolean;
  onAddPress?: () => void;
  /**
   * Has no default, so pass it together with `onAddPress`, or a screen reader gets no name for the
   * icon button.
   */
  addAccessibilityLabel?: string;
  extraActions?: ReactNode;
};

/** The header of a list tab: title and buttons, or the search field in their place. */
export function MobileListHeader(props: MobileListHeaderProps) {
  // With a query of "ab" and `searchOpen` false, the search field still shows; the title row would
  // hide the text that is still set.
  const isSearching = props.searchOpen || props.searchQuery !== "";
  // The key changes with the mode, so React mounts a new `FadeInRow` at opacity 0 and the fade
  // runs again. Typing leaves the key as it is, so the input stays mounted and keeps its focus.
  return (
    <TabHeaderFrame>
      <FadeInRow key={isSearching ? "search" : "title"}>
        {isSearching ? <SearchRow {...props} /> : <TitleRow {...props} />}
      </FadeInRow>
    </TabHeaderFrame>
  );
}

/** An entering animation would hide the row at first, and a browser gives no focus to a hidden input. */
function FadeInRow({ children }: { children: ReactNode }) {
  const opacity = useSharedValue(0);
  const look = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  useEffect(() => {
    // Runs once per mount, as the shared value stays the same object between renders. If the
    // system asks for reduced motion, the value goes to 1 without the animation, so the row still
    // becomes visible.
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

/**
 * Opening the search from here reports only the flag, since this row is drawn only while the query
 * is empty.
 */
function TitleRow({
  title,
  icon,
  titleControl,
  onSearchOpenChange,
  onFilterPress,
  filterActive = false,
  onAddPress,
  addAccessibilityLabel,
  extraActions,
}: MobileListHeaderProps) {
  const { colors } = useTheme();
  // The background depends on the current theme, so it is added at render time to the fixed corner
  // radius from `styles`.
  const filled = (backgroundColor: string) => [styles.button, { backgroundColor }];
  return (
    <MobileHeaderContent
      title={title}
      icon={icon}
      titleControl={titleControl}
      actions={
        <>
          {extraActions}
          <MobileScreenHeaderActionButton
            accessibilityLabel={`جستجو در ${title}`}
            hitSlop={2}
            onPress={() => onSearchOpenChange(true)}
            style={filled(colors.accentSoft)}
          >
            <Icon as={Search} color="accentSoftForeground" />
          </MobileScreenHeaderActionButton>
          {onFilterPress ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={`فیلترهای ${title}`}
              accessibilityState={{ selected: filterActive }}
              hitSlop={2}
              onPress={onFilterPress}
              style={filled(filterActive ? colors.accentSoft : colors.surface2)}
            >
              <Icon as={Funnel} color={filterActive ? "accentSoftForeground" : "link"} />
            </MobileScreenHeaderActionButton>
          ) : null}
          {onAddPress ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel={addAccessibilityLabel}
              hitSlop={2}
              onPress={onAddPress}
              style={filled(colors.accent)}
            >
              <Icon as={Plus} color="accentForeground" />
            </MobileScreenHeaderActionButton>
          ) : null}
        </>
      }
    />
  );
}

/**
 * The default placeholder is built from `title`, which works because `title` is destructured
 * before it. The placeholder is also the field's name for screen readers.
 */
function SearchRow({
  title,
  searchQuery,
  onSearchChange,
  searchOpen,
  onSearchOpenChange,
  searchPlaceholder = `جستجو در ${title}`,
}: MobileListHeaderProps) {
  const { colors } = useTheme();
  // Sets the flag with every edit, because the row may be here only on account of its text. If the
  // query is "a" and the flag is false, deleting that letter would otherwise bring back the title
  // row and remove the input while the user is typing. The clear button uses the same path, so it
  // empties the field but keeps it open.
  const search = (query: string) => {
    onSearchOpenChange(true);
    onSearchChange(query);
  };
  // `autoFocus` follows the flag, so a field that appears just because of leftover text does not
  // take the focus.
  return (
    <View className="min-h-12 flex-row-reverse items-center gap-3">
      <MobileScreenHeaderActionButton
        accessibilityLabel="بستن جستجو"
        hitSlop={2}
        onPress={() => {
          Keyboard.dismiss();
          // Not `search("")`, which would set the flag to true. Both values must be reset, as
          // either one alone keeps the search row on screen.
          onSearchChange("");
          onSearchOpenChange(false);
        }}
      >
        <Icon as={ArrowRight} size={ICON_SIZE.lg} />
      </MobileScreenHeaderActionButton>
      <View className="min-h-12 flex-1 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3">
        <Icon as={Search} color="mutedForeground" />
        <TextInput
          value={searchQuery}
          onChangeText={search}
          placeholder={searchPlaceholder}
          placeholderTextColor={colors.mutedForeground}
          accessibilityLabel={searchPlaceholder}
          autoFocus={searchOpen}
          returnKeyType="search"
          submitBehavior="blurAndSubmit"
          style={[styles.searchInput, { color: colors.foreground }]}
        />
        {searchQuery === "" ? null : (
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

/**
 * The input's height of 46 plus the two 1-point borders of the box around it gives the box its
 * minimum height of 48. `minWidth: 0` lets the input shrink to make room for the clear button, and
 * the zero outline width removes the browser's focus ring.
 */
const styles = StyleSheet.create({
  button: { borderRadius: 12 },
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
    writingDirection: "rtl",
  },
});
