import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { type ReactNode, useState } from "react";
import { Pressable, TextInput, type TextInputProps, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { FONT } from "@/ui/fonts";
import { MOBILE_FORM_CONTROL_METRICS, useSelectionColorProps } from "@/ui/form-control";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/use-theme";

export function TerminalText({ children, muted = false }: { children?: ReactNode; muted?: boolean }) {
  return (
    <Text selectable className={cn(muted && "text-muted-foreground")}>
      {children}
    </Text>
  );
}

export function TerminalCard({ children }: { children?: ReactNode }) {
  return <View className="gap-3 rounded-2xl border border-border bg-surface p-4">{children}</View>;
}

type TerminalButtonProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  primary?: boolean;
};

export function TerminalButton({ primary = false, ...props }: TerminalButtonProps) {
  return <AppButton {...props} variant={primary ? "primary" : "secondary"} />;
}

type TerminalSectionProps = {
  title: string;
  children?: ReactNode;
  collapsible?: boolean;
  defaultOpen?: boolean;
};

export function TerminalSection({
  title,
  children,
  collapsible = false,
  defaultOpen = false,
}: TerminalSectionProps) {
  const [isOpen, setIsOpen] = useState(defaultOpen);
  if (!collapsible) {
    return (
      <View className="gap-3">
        <Text accessibilityRole="header" className="font-bold text-[15px]">
          {title}
        </Text>
        {children}
      </View>
    );
  }
  return (
    <View className="gap-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        accessibilityState={{ expanded: isOpen }}
        onPress={() => setIsOpen(!isOpen)}
        className="min-h-11 flex-row-reverse items-center justify-between active:opacity-70"
      >
        <Text className="font-bold text-[15px]">{title}</Text>
        <Icon as={isOpen ? ChevronUp : ChevronDown} color="mutedForeground" />
      </Pressable>
      {isOpen ? children : null}
    </View>
  );
}

type TerminalInfoRowProps = {
  label: string;
  value: string;
  /** For codes and ids. */
  ltr?: boolean;
};

export function TerminalInfoRow({ label, value, ltr = false }: TerminalInfoRowProps) {
  return (
    <View className="flex-row-reverse items-start gap-3">
      <Text className="text-muted-foreground">{label}</Text>
      <Text selectable className="flex-1 text-left" style={ltr && { writingDirection: "ltr" }}>
        {value}
      </Text>
    </View>
  );
}

export function TerminalField({ label, style, ...input }: TextInputProps & { label: string }) {
  const { colors } = useTheme();
  const selectionColors = useSelectionColorProps();
  return (
    <View className="gap-1.5">
      <TerminalText>{label}</TerminalText>
      <TextInput
        accessibilityLabel={label}
        autoCorrect={false}
        autoCapitalize="none"
        placeholderTextColor={colors.mutedForeground}
        {...selectionColors}
        {...input}
        style={[
          MOBILE_FORM_CONTROL_METRICS,
          {
            borderWidth: 1,
            borderColor: colors.border,
            backgroundColor: colors.surface,
            color: colors.foreground,
            fontFamily: FONT.regular,
            fontSize: 14,
            textAlign: "right",
          },
          style,
        ]}
      />
    </View>
  );
}
