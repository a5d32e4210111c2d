/*
 * Renders a row with a switch that shows whether the user is in the practice copy and asks to
 * change that. `useSandboxToggle` holds the state and does the work, and the row renders nothing
 * while `visible` is false. The switch gets its position from `isSandbox`, not from the tap, so it
 * follows the actual place of the user.
 */
import FlaskConical from "lucide-react-native/icons/flask-conical";
import { View } from "react-native";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { cn } from "@/ui/cn";
import { AppSwitch } from "@/ui/form/app-switch";
import { haptic } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useSandboxToggle } from "./use-sandbox-switch";

export function SandboxSwitchRow() {
  const { visible, isSandbox, busy, setOn } = useSandboxToggle();
  if (!visible) return null;
  const { switchTitle, switchOnSubtitle, switchOffSubtitle } = SANDBOX_COPY;
  return (
    <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-4">
      <View
        className={cn(
          "size-10 items-center justify-center rounded-xl",
          isSandbox ? "bg-warning" : "bg-accent-soft",
        )}
      >
        <Icon as={FlaskConical} color={isSandbox ? "warningForeground" : "accent"} />
      </View>
      <View className="flex-1">
        <Text className="font-bold">{switchTitle}</Text>
        <Text numberOfLines={2} className="text-[12px] text-muted-foreground">
          {isSandbox ? switchOnSubtitle : switchOffSubtitle}
        </Text>
      </View>
      <AppSwitch
        accessibilityLabel={switchTitle}
        aria-busy={busy}
        isDisabled={busy}
        isSelected={isSandbox}
        onSelectedChange={(on) => {
          haptic.selection();
          // The promise isn't awaited here. Progress comes back through `busy`, which disables the
          // switch.
          void setOn(on);
        }}
      />
    </View>
  );
}
