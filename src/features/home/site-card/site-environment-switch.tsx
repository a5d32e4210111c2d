/*
 * Renders a two-option switch between the live shop and its practice copy, driven by the state
 * that `useSandboxToggle` supplies. Pressing an option calls `choose`, which asks the hook to turn
 * the sandbox on or off. The highlighted option follows `isSandbox`, not the press itself; local
 * state only records which option shows a spinner in the meantime.
 */
import FlaskConical from "lucide-react-native/icons/flask-conical";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { useSandboxToggle } from "@/features/sandbox/use-sandbox-switch";
import { cn } from "@/ui/cn";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

const SEGMENTS = [
  {
    place: "live",
    label: SANDBOX_COPY.liveSegment,
    icon: Store,
    fill: "bg-accent",
    ink: "accentForeground",
  },
  {
    place: "test",
    label: SANDBOX_COPY.testSegment,
    icon: FlaskConical,
    fill: "bg-warning",
    ink: "warningForeground",
  },
] as const;

/** Switches between the live shop and its practice copy. */
export function SiteEnvironmentSwitch() {
  const { colors } = useTheme();
  const { visible, isSandbox, busy, setOn } = useSandboxToggle();
  // The pressed option while its change runs, otherwise null. `busy` disables both options but
  // cannot tell which of them should show the spinner.
  const [pending, setPending] = useState<string | null>(null);
  // Stays below the hooks, because React needs them to run in the same order on every render.
  if (!visible) return null;

  const choose = async (place: "live" | "test") => {
    // Ignores presses during a change and on the current option: with `isSandbox` false, "live"
    // compares false with false and returns, while "test" goes on.
    if (busy || isSandbox === (place === "test")) return;
    haptic.selection();
    setPending(place);
    // A rejected change is swallowed so that the next line still runs; otherwise the spinner would
    // stay.
    await setOn(place === "test").catch(() => {});
    setPending(null);
  };
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel="فروشگاه اصلی یا تمرین"
      className="flex-row-reverse gap-1 rounded-xl bg-surface-secondary p-1"
    >
      {SEGMENTS.map(({ place, label, icon, fill, ink }) => {
        const isSelected = isSandbox === (place === "test");
        const color = isSelected ? ink : "mutedForeground";
        return (
          <Pressable
            key={place}
            accessibilityRole="radio"
            accessibilityLabel={label}
            aria-checked={isSelected}
            aria-busy={pending === place}
            disabled={busy}
            onPress={() => choose(place)}
            className={cn(
              "min-h-10 flex-1 flex-row-reverse items-center justify-center gap-1.5 rounded-lg active:opacity-75",
              isSelected && fill,
            )}
          >
            {pending === place ? (
              <ActivityIndicator size="small" color={colors[color]} />
            ) : (
              <Icon as={icon} size={16} color={color} />
            )}
            <Text className={cn("text-[13px]", isSelected && "font-bold")} style={{ color: colors[color] }}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
