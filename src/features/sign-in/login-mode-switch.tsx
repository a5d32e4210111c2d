/*
 * Shows the two ways to sign in as a row of tabs. The parent owns the active mode: a press reports
 * the tab's mode through `onChange`, and the highlight moves when the new `mode` prop arrives.
 */
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

export type LoginMode = "mobile" | "password";

/**
 * The tabs are rendered from this array in its order. A mode added to `LoginMode` also needs an
 * entry here to become selectable.
 */
const MODES: { mode: LoginMode; label: string }[] = [
  { mode: "mobile", label: "موبایل" },
  { mode: "password", label: "رمز عبور" },
];

type LoginModeSwitchProps = { mode: LoginMode; onChange: (mode: LoginMode) => void; disabled: boolean };

/**
 * The prop is renamed to `current` because the loop below has its own `mode`.
 */
export function LoginModeSwitch({ mode: current, onChange, disabled }: LoginModeSwitchProps) {
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel="روش ورود"
      className="flex-row-reverse rounded-xl border border-border bg-surface p-1"
    >
      {MODES.map(({ mode, label }) => {
        const isActive = mode === current;
        return (
          <Pressable
            key={mode}
            accessibilityRole="tab"
            aria-selected={isActive}
            disabled={disabled}
            onPress={() => onChange(mode)}
            className={cn("min-h-10 flex-1 items-center justify-center rounded-lg", isActive && "bg-accent")}
          >
            <Text className={cn("font-medium", isActive && "text-accent-foreground")}>{label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}
