import { isForbidden, isInDoubt } from "@/core/http/reply";
import { Text } from "@/ui/text";
import { actionErrorMessage } from "./action-outcome";

type InlineActionErrorProps = {
  error: unknown;
  /** Of what must not simply be tried again, since it may have been done. */
  doubt?: string;
};

/** Why the action of an open sheet failed. A missing right is told in a toast instead. */
export function InlineActionError({ error, doubt }: InlineActionErrorProps) {
  if (!error || isForbidden(error)) return null;
  return (
    <Text accessibilityLiveRegion="polite" className="text-[13px] text-danger-text">
      {doubt && isInDoubt(error) ? doubt : actionErrorMessage(error)}
    </Text>
  );
}
