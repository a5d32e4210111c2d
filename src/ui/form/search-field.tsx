import CircleX from "lucide-react-native/icons/circle-x";
import Search from "lucide-react-native/icons/search";
import type { Ref } from "react";
import { Pressable, TextInput, type TextInputProps, View } from "react-native";
import { plainText } from "@/domain/text/pasted";
import { typingDirection } from "@/domain/text/persian";
import { cn } from "../cn";
import { ICON_SIZE, Icon } from "../icon";
import { FONT } from "../theme/fonts";
import { useTheme } from "../theme/use-theme";
import { useSelectionColorProps } from "./form-control";

type SearchFieldProps = Omit<TextInputProps, "style"> & {
  ref?: Ref<TextInput>;
  value: string;
  onChangeText: (text: string) => void;
  /** Replaces the action of the clear button, which by default only empties the field. */
  onClear?: () => void;
};

export function SearchField({ value, onChangeText, onClear, className, ...input }: SearchFieldProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  // With `selectTextOnFocus`, Android selects the text again when the field gets narrower, and the second letter would
  // replace the first. So the clear button lies over the field instead of next to it.
  const keepsWidth = input.selectTextOnFocus;
  return (
    <View
      className={cn(
        "h-11 flex-row-reverse items-center gap-2 rounded-xl border border-border bg-surface pr-3",
        className,
      )}
    >
      <Icon as={Search} size={ICON_SIZE.sm} color="mutedForeground" />
      <TextInput
        value={value}
        onChangeText={(text) => onChangeText(plainText(text))}
        accessibilityLabel={input.placeholder}
        placeholderTextColor={colors.mutedForeground}
        returnKeyType="search"
        {...selectionColors}
        {...input}
        style={{
          ...INPUT,
          paddingLeft: keepsWidth ? 40 : 0,
          color: colors.foreground,
          writingDirection: typingDirection(value),
        }}
      />
      {value ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="پاک کردن جستجو"
          onPress={onClear ?? (() => onChangeText(""))}
          className={cn(
            "size-10 items-center justify-center active:opacity-70",
            keepsWidth && "absolute left-0",
          )}
        >
          <Icon as={CircleX} size={ICON_SIZE.sm} color="mutedForeground" />
        </Pressable>
      ) : null}
    </View>
  );
}

const INPUT = {
  flex: 1,
  minWidth: 0,
  height: "100%",
  padding: 0,
  fontFamily: FONT.regular,
  fontSize: 14,
  textAlign: "right",
  outlineStyle: "solid",
  outlineWidth: 0,
} as const;
