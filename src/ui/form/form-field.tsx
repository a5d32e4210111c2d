import { type Ref, useState } from "react";
import { StyleSheet, TextInput, type TextInputProps, View } from "react-native";
import { cn } from "../cn";
import { Icon, type IconComponent } from "../icon";
import { Ltr } from "../ltr";
import { useSaidAloud } from "../screen-reader";
import { Text } from "../text";
import { FONT } from "../theme/fonts";
import { useTheme } from "../theme/use-theme";
import { FieldLabel } from "./field-label";
import { useControlFill } from "./form-card";
import { MOBILE_FORM_CONTROL_METRICS, useSelectionColorProps } from "./form-control";

/** Latin text and numbers run from left to right. The font for numbers shows all digits as Persian ones. */
const SCRIPT = {
  persian: { textAlign: "right", writingDirection: "rtl", fontFamily: FONT.regular },
  latin: { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.regular },
  digits: { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num },
} as const;

type FormFieldProps = Omit<TextInputProps, "style"> & {
  ref?: Ref<TextInput>;
  label: string;
  required?: boolean;
  script?: keyof typeof SCRIPT;
  /** Inside the box, at its left. */
  icon?: IconComponent;
  /** Fixed text after the input, such as the domain after a shop's subdomain. */
  suffix?: string;
  invalid?: boolean;
  error?: string;
  /** Hidden while there is an error. */
  hint?: string;
  className?: string;
};

/** A text field with its label above and its error or hint below. */
export function FormField({
  label,
  required = false,
  script = "persian",
  icon,
  suffix,
  error,
  invalid = Boolean(error),
  hint,
  className,
  multiline,
  textAlign = SCRIPT[script].textAlign,
  onFocus,
  onBlur,
  ...input
}: FormFieldProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  const fill = useControlFill();
  const [isFocused, setFocused] = useState(false);
  useSaidAloud(error);
  const borderColor = invalid ? colors.danger : isFocused ? colors.accent : colors.border;
  return (
    <View className={cn("gap-1.5", className)}>
      <FieldLabel rootClassName="self-end" className="text-right">
        {required ? `${label} *` : label}
      </FieldLabel>
      <View
        className={cn("flex-row items-center gap-2", fill)}
        style={[MOBILE_FORM_CONTROL_METRICS, styles.box, { borderColor }, multiline && styles.tallBox]}
      >
        {icon ? <Icon as={icon} color="mutedForeground" /> : null}
        <TextInput
          accessibilityLabel={label}
          placeholderTextColor={colors.mutedForeground}
          multiline={multiline}
          {...selectionColors}
          {...input}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[
            styles.input,
            { color: colors.foreground },
            SCRIPT[script],
            { textAlign },
            multiline && styles.tallInput,
          ]}
        />
        {suffix ? <Ltr className="text-[13px] text-muted-foreground">{suffix}</Ltr> : null}
      </View>
      {error || hint ? (
        <Text
          accessibilityLiveRegion={error ? "polite" : undefined}
          className={cn("text-[12px]", error ? "text-danger-text" : "text-muted-foreground")}
        >
          {error || hint}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { borderWidth: StyleSheet.hairlineWidth },
  tallBox: { height: undefined, minHeight: 96, alignItems: "flex-start" },
  input: {
    flex: 1,
    minWidth: 0,
    height: "100%",
    padding: 0,
    fontSize: 14,
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  tallInput: { height: 96, paddingVertical: 12, lineHeight: 22, textAlignVertical: "top" },
});
