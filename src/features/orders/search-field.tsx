/*
 * Draws a right-to-left search box that keeps no text of its own: typing and the clear button both
 * report through `onChange`, and the box shows what the caller passes back as `value`.
 */
import CircleX from "lucide-react-native/icons/circle-x";
import Search from "lucide-react-native/icons/search";
import { Pressable, TextInput, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

type SearchFieldProps = {
  /**
   * The clear button exists only while this is not empty.
   */
  value: string;
  /**
   * Gets the complete text after a change, and "" from the clear button, so clearing needs no
   * separate handler.
   */
  onChange: (text: string) => void;
  /** By what is searched. */
  placeholder: string;
  accessibilityLabel: string;
};

/** Above a list of orders or balances. */
export function SearchField({ value, onChange, placeholder, accessibilityLabel }: SearchFieldProps) {
  const { colors } = useTheme();
  return (
    <View className="min-h-11 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface px-3">
      <Icon as={Search} size={ICON_SIZE.sm} color="mutedForeground" />
      <TextInput
        value={value}
        onChangeText={onChange}
        placeholder={placeholder}
        placeholderTextColor={colors.mutedForeground}
        accessibilityLabel={accessibilityLabel}
        returnKeyType="search"
        style={{ ...SEARCH_INPUT, color: colors.foreground }}
      />
      {value ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="پاک کردن جست‌وجو"
          hitSlop={12}
          onPress={() => onChange("")}
          className="active:opacity-70"
        >
          <Icon as={CircleX} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : null}
    </View>
  );
}

/**
 * `minWidth: 0` lets the input shrink beside the icons, `paddingVertical: 0` drops the platform's
 * own padding within the fixed height, and `outlineWidth: 0` hides the browser's focus ring.
 */
const SEARCH_INPUT = {
  flex: 1,
  minWidth: 0,
  height: 42,
  paddingVertical: 0,
  outlineStyle: "solid",
  outlineWidth: 0,
  fontFamily: FONT.regular,
  fontSize: 14,
  textAlign: "right",
  writingDirection: "rtl",
} as const;
