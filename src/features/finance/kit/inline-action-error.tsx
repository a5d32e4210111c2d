import { isForbidden, isInDoubt } from "@/core/http/reply";
import { Text } from "@/ui/text";
import { actionErrorMessage } from "./action-outcome";

type InlineActionErrorProps = {
  error: unknown;
  /** Shown if the action may have been carried out despite the error, so that the user checks before a retry. */
  doubt?: string;
};

/** Shows why the action of an open sheet failed. A missing permission is reported in a toast instead. */
export function InlineActionError({ error, doubt }: InlineActionErrorProps) {
  if (!error || isForbidden(error)) return null;
  return (
    <Text accessibilityLiveRegion="polite" className="text-[13px] text-danger-text">
      {doubt && isInDoubt(error) ? doubt : actionErrorMessage(error)}
    </Text>
  );
}
