import { Text } from "@/ui/text";
import { isFinanceAccessError } from "../core/errors";
import { actionErrorMessage } from "./action-outcome";

/** Why the action of an open sheet failed. A missing right is told in a toast instead. */
export function InlineActionError({ error }: { error: unknown }) {
  if (!error || isFinanceAccessError(error)) return null;
  return (
    <Text accessibilityLiveRegion="polite" className="text-[13px] text-danger-text">
      {actionErrorMessage(error)}
    </Text>
  );
}
