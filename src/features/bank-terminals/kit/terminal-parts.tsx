/*
 * Supplies the small building blocks of terminal screens: text, cards, buttons, sections, label
 * and value rows, history lines and input fields. They wrap the app's general components and fix
 * their spacing and look, so screens pass little more than content. The collapsible section is the
 * one part that keeps state.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronUp from "lucide-react-native/icons/chevron-up";
import { type ComponentProps, type ReactNode, useState } from "react";
import { Pressable, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";

export function TerminalText({ children, muted = false }: { children?: ReactNode; muted?: boolean }) {
  return (
    <Text selectable className={cn(muted && "text-muted-foreground")}>
      {children}
    </Text>
  );
}

export function TerminalCard({ children }: { children?: ReactNode }) {
  return <FormCard className="gap-3">{children}</FormCard>;
}

type TerminalButtonProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  primary?: boolean;
};

/**
 * `variant` comes after the spread, so `primary` alone decides the look.
 */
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
  // `defaultOpen` counts on the first render only; changing it later neither opens nor closes the
  // section. The hook stays above the early return, because React needs the same hooks on every
  // render.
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
  // Closing the section unmounts its children, so state they hold themselves is lost. Keep input
  // that must survive in the parent.
  return (
    <View className="gap-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-expanded={isOpen}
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
  /** For codes, numbers and amounts such as "5000 IRR". */
  ltr?: boolean;
};

export function TerminalInfoRow({ label, value, ltr = false }: TerminalInfoRowProps) {
  const Value = ltr ? Ltr : Text;
  return (
    <View className="flex-row-reverse items-start gap-3">
      <Text className="text-muted-foreground">{label}</Text>
      <Value selectable className="flex-1 text-left">
        {value}
      </Value>
    </View>
  );
}

/** One event of a history, in small print. Lines break between parts, or within a part that is longer than a line. */
export function TerminalEvent({ parts }: { parts: readonly string[] }) {
  // The dot is joined to the part before it, so a wrapped line does not start with a separator:
  // "a", "b", "c" become "a ·", "b ·" and "c".
  return (
    <View className="flex-row-reverse flex-wrap gap-x-1">
      {parts.map((part, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the parts of an event never change their order
        <Text key={index} selectable className="text-[12px] text-muted-foreground">
          {index < parts.length - 1 ? `${part} ·` : part}
        </Text>
      ))}
    </View>
  );
}

/**
 * The spread comes last, so a caller can turn correction or capitalization back on.
 */
export const TerminalField = (field: ComponentProps<typeof FormField>) => (
  <FormField autoCorrect={false} autoCapitalize="none" {...field} />
);
