import type { ReactNode } from "react";
import { TextInput, type TextInputProps, View } from "react-native";
import { useSelectionColorProps } from "@/ui/form/form-control";
import { Text } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";

/** A bordered card of rows and dividers, with an optional title above it. */
export function TitledCard({ title, children }: { title?: string; children?: ReactNode }) {
  return (
    <View className="gap-2">
      {title ? (
        <Text accessibilityRole="header" className="px-1 font-medium text-[13px] text-muted-foreground">
          {title}
        </Text>
      ) : null}
      <View className="overflow-hidden rounded-2xl border border-border bg-surface">{children}</View>
    </View>
  );
}

export function TitledCardRow({ children }: { children?: ReactNode }) {
  return <View className="px-4 py-3">{children}</View>;
}

export function TitledCardDivider() {
  return <View className="mx-4 h-px bg-border" />;
}

type TitledCardFieldProps = TextInputProps & {
  label: string;
  /** For codes and numbers. */
  ltr?: boolean;
};

export function TitledCardField({ label, ltr = false, style, ...input }: TitledCardFieldProps) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  return (
    <TitledCardControl label={label}>
      <TextInput
        accessibilityLabel={label}
        placeholderTextColor={colors.mutedForeground}
        {...selectionColors}
        {...input}
        style={[INPUT, { color: colors.foreground }, ltr ? FROM_LEFT : FROM_RIGHT, style]}
      />
    </TitledCardControl>
  );
}

/** A row with a label above any control. For text inputs, use `TitledCardField`. */
export function TitledCardControl({ label, children }: { label: string; children?: ReactNode }) {
  return (
    <TitledCardRow>
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      {children}
    </TitledCardRow>
  );
}

const INPUT = {
  minHeight: 28,
  paddingHorizontal: 0,
  paddingVertical: 2,
  fontFamily: FONT.regular,
  fontSize: 14,
  outlineStyle: "solid",
  outlineWidth: 0,
} as const;
const FROM_RIGHT = { textAlign: "right", writingDirection: "rtl" } as const;
const FROM_LEFT = { textAlign: "left", writingDirection: "ltr", fontFamily: FONT.num } as const;
