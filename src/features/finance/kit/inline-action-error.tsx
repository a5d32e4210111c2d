import { isForbidden } from "@/core/http/reply";
import { Text } from "@/ui/text";
import { actionErrorMessage } from "./action-outcome";

/** Why the action of an open sheet failed. A missing right is told in a toast instead. */
export function InlineActionError({ error }: { error: unknown }) {
  if (!error || isForbidden(error)) return null;
  return (
    <Text accessibilityLiveRegion="polite" className="text-[13px] text-danger-text">
      {actionErrorMessage(error)}
    </Text>
  );
}
