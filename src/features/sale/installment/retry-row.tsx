import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { Pressable } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { AlertLine } from "@/ui/alert-line";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";

type RetryRowProps = { error: unknown; accessibilityLabel: string; onRetry: () => void };

/** Shows why the installment terms could not be checked; a tap tries again. */
export function RetryRow({ error, accessibilityLabel, onRetry }: RetryRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={withImpact(onRetry)}
      className="flex-row-reverse items-center gap-3 px-4 py-3 active:opacity-70"
    >
      <AlertLine className="flex-1" text={getUserFacingErrorMessage(error)} />
      <Icon as={RefreshCw} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
