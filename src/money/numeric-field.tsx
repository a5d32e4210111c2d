import { type ComponentType, useState } from "react";
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  type TextStyle,
  View,
} from "react-native";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { useCodeBehindNumber } from "@/ui/form/hand-scanner";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { type NumericDraftOptions, useNumericDraft } from "./use-numeric-draft";

export type NumericFieldProps = Omit<NumericDraftOptions, "keepsText"> & {
  placeholder?: string;
  /** Styles the field's box; text properties such as `fontSize` apply to the number. */
  style?: StyleProp<TextStyle>;
  textAlign?: "right" | "center" | "left";
  accessibilityLabel?: string;
  editable?: boolean;
  selectTextOnFocus?: boolean;
  /** Shrinks a number that is too long for the field, instead of cutting it off. */
  adjustsFontSizeToFit?: boolean;
  /** Called with each code that a hand scanner types into the field. */
  onCode?: (code: string) => void;
  /** Called when Enter confirms a typed number and the field stays focused for a hand scanner. */
  onEntered?: () => void;
  /** The input component: `SheetInput` if the field is in a sheet. */
  InputComponent?: ComponentType<TextInputProps>;
};

/**
 * A number input that displays Persian digits and thousands separators while typing. A transparent input with the plain
 * digits lies on top of the formatted text; only its caret and selection are visible.
 */
export function NumericField({
  placeholder,
  style,
  textAlign = "right",
  accessibilityLabel,
  editable = true,
  selectTextOnFocus = true,
  adjustsFontSizeToFit = false,
  onCode,
  onEntered,
  InputComponent = TextInput,
  ...draftOptions
}: NumericFieldProps) {
  const keepsText = onCode !== undefined;
  const { text, shown, changeText, leave } = useNumericDraft({ ...draftOptions, keepsText });
  const codeEntry = useCodeBehindNumber({ text, changeText, onCode: (code) => onCode?.(code), onEntered });
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  const { textStyle, boxStyle } = splitTextStyle(style);
  const { fontFamily, fontSize: fullSize = DEFAULT_FONT_SIZE } = textStyle;
  const [room, setRoom] = useState(Number.POSITIVE_INFINITY);
  const fontSize = adjustsFontSizeToFit ? Math.min(fullSize, room / (DIGIT_WIDTH * shown.length)) : fullSize;
  // Always set a padding: Android's default one would put the caret inside the last digit.
  const { padding = 0, paddingHorizontal = padding, paddingVertical = padding } = boxStyle;
  return (
    // Without `collapsable={false}`, React Native may flatten this view. The input's native parent would then be a
    // larger view, in which the input moves when the layout around it changes. On the first move, Android selects the
    // text again, and the next digit would replace the number.
    <View collapsable={false} style={[styles.box, boxStyle]}>
      <Text
        aria-hidden
        numberOfLines={1}
        maxFontSizeMultiplier={1.3}
        adjustsFontSizeToFit={adjustsFontSizeToFit}
        minimumFontScale={0.5}
        onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
        style={[textStyle, { textAlign, fontSize }, !shown && { color: colors.mutedForeground }]}
      >
        {shown || placeholder}
      </Text>
      <InputComponent
        value={text}
        onChangeText={changeText}
        onBlur={leave}
        editable={editable}
        selectTextOnFocus={selectTextOnFocus}
        {...NUMERIC_KEYBOARD_DONE_PROPS}
        {...(onCode && codeEntry)}
        keyboardType={draftOptions.mode === "decimal" ? "decimal-pad" : "number-pad"}
        accessibilityLabel={accessibilityLabel}
        {...selectionColors}
        // Without these classes, browsers would display the selected part of the transparent text in their own colour.
        className="selection:bg-accent/25 selection:text-transparent"
        style={[
          styles.input,
          caretColor(selectionColors.cursorColor),
          { textAlign, fontFamily, fontSize, paddingHorizontal, paddingVertical },
        ]}
      />
    </View>
  );
}

const DEFAULT_FONT_SIZE = 14;
/** Average width of the digits and separators in a formatted number, as a fraction of the font size. */
const DIGIT_WIDTH = 0.62;
const TEXT_MEMBERS = [
  "color",
  "fontFamily",
  "fontSize",
  "fontWeight",
  "fontVariant",
  "letterSpacing",
  "lineHeight",
] as const;

export function splitTextStyle(style: StyleProp<TextStyle>) {
  const all = StyleSheet.flatten(style) ?? {};
  const isOfText = ([name]: [string, unknown]) => TEXT_MEMBERS.some((member) => member === name);
  const members = Object.entries(all);
  return {
    textStyle: Object.fromEntries(members.filter(isOfText)) as Pick<TextStyle, (typeof TEXT_MEMBERS)[number]>,
    boxStyle: Object.fromEntries(members.filter((member) => !isOfText(member))) as TextStyle,
  };
}

/** Without `caretColor`, browsers draw the caret in the colour of the text, which is transparent here. */
const caretColor = (color: string) => ({ caretColor: color }) as TextStyle;

const styles = StyleSheet.create({
  box: { justifyContent: "center" },
  input: {
    ...StyleSheet.absoluteFill,
    minHeight: 0,
    borderWidth: 0,
    backgroundColor: "transparent",
    color: "transparent",
    outlineStyle: "solid",
    outlineWidth: 0,
  },
});
