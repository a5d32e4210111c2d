/*
 * Shared building blocks for settings screens: a bordered card, a hairline between rows, and a row
 * with a switch. None of them holds state, so values and changes pass through props.
 */
import type { ComponentProps, ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { cn } from "@/ui/cn";
import { AppSwitch } from "@/ui/form/app-switch";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

/**
 * `className` is taken out of the spread so that a caller's classes join the card's own instead of
 * replacing them.
 */
export function SettingsCard({ className, ...props }: ComponentProps<typeof View>) {
  return <View {...props} className={cn("rounded-2xl border border-border bg-surface p-4", className)} />;
}

export function Divider() {
  const { divider } = useTheme().colors;
  return <View style={{ height: StyleSheet.hairlineWidth, backgroundColor: divider }} />;
}

type SwitchRowProps = {
  label: string;
  note?: string;
  accessibilityLabel?: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
  busy?: boolean;
  /** Displayed to the right of the label. */
  icon?: ReactNode;
};

/**
 * The switch shows `isOn` and only reports a change, so it depends on the caller to pass the new
 * value back. `busy` is merely announced to assistive technology: to block presses during a save,
 * the caller must set `disabled` too.
 */
export function SwitchRow({
  label,
  note,
  accessibilityLabel = label,
  isOn,
  onChange,
  disabled = false,
  busy = false,
  icon,
}: SwitchRowProps) {
  return (
    <View className="min-h-11 flex-row-reverse items-center gap-3">
      {icon}
      <View className="min-w-0 flex-1">
        <Text className={cn(note && "font-medium")}>{label}</Text>
        {note ? <Text className="text-[12px] text-muted-foreground">{note}</Text> : null}
      </View>
      <AppSwitch
        accessibilityLabel={accessibilityLabel}
        aria-busy={busy}
        isSelected={isOn}
        isDisabled={disabled}
        onSelectedChange={onChange}
      />
    </View>
  );
}
