/*
 * Draws a checkbox that holds no state of its own. A press passes the opposite of `value` to
 * `onChange`, and the tick and accent colours change only when the caller passes the new value
 * back. The filtering of accounts is also left to the caller.
 */
import Check from "lucide-react-native/icons/check";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

type OnlyBalanceToggleProps = { value: boolean; onChange: (value: boolean) => void };

/** A checkbox that hides the accounts with a zero balance. */
export function OnlyBalanceToggle({ value, onChange }: OnlyBalanceToggleProps) {
  // Screen readers get the state from `aria-checked` and read the accessibility label, which is
  // fuller than the visible text.
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel="فقط حساب‌های دارای مانده"
      aria-checked={value}
      onPress={withSelection(() => onChange(!value))}
      className={cn(
        "min-h-10 flex-row-reverse items-center gap-2 self-end rounded-xl border px-3 active:opacity-75",
        value ? "border-accent-soft-foreground bg-accent-soft" : "border-border bg-surface",
      )}
    >
      <View
        className={cn(
          "size-[18px] items-center justify-center rounded-[5px] border",
          value ? "border-accent bg-accent" : "border-muted-foreground",
        )}
      >
        {value ? <Icon as={Check} size={12} strokeWidth={3} color="accentForeground" /> : null}
      </View>
      <Text className={cn("text-[13px]", value && "font-medium text-accent-soft-foreground")}>
        فقط دارای مانده
      </Text>
    </Pressable>
  );
}
