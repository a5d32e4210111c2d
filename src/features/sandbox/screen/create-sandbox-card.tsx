/*
 * Renders the form that creates a practice copy. `useSandboxSourceChoice` holds the chosen source,
 * the picker works on it through `choice`, and submitting sends `choice.source`. A success is
 * reported by a toast, while a failure stays visible on the card.
 */
import FlaskConical from "lucide-react-native/icons/flask-conical";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { useBusinessProfile } from "@/records/business";
import { AppButton } from "@/ui/app-button";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useCreateSandbox } from "../api";
import { useSandboxSourceChoice } from "../source-choice";
import { SandboxSourcePicker } from "../source-picker";
import { Card, CardError, CardTitle } from "./card";

export function CreateSandboxCard() {
  const { data: profile } = useBusinessProfile();
  // The category is undefined until the profile has loaded, so the choice has to cope with its
  // arriving later.
  const choice = useSandboxSourceChoice(profile?.storeCategory);
  const { mutateAsync, isPending, error } = useCreateSandbox();
  const { submit: create } = useSubmitOnce(async () => {
    haptic.impact();
    try {
      // Callbacks passed to `mutate` would not run, because the refetch after the creation removes this card from the
      // screen. So await `mutateAsync` instead.
      await mutateAsync(choice.source);
      haptic.success();
      Toast.show({ type: "success", text1: SANDBOX_COPY.created });
    } catch {
      // The error needs no other handling here, because the mutation keeps it in `error`, which
      // the card shows below.
      haptic.error();
    }
  });
  // The button waits for `choice.loading` only when the choice is of type `trade`. Another type
  // can be sent at once.
  return (
    <Card>
      <CardTitle>{SANDBOX_COPY.sourceLabel}</CardTitle>
      <SandboxSourcePicker choice={choice} disabled={isPending} />
      {error ? <CardError>{error.message || SANDBOX_COPY.createError}</CardError> : null}
      <AppButton
        size="lg"
        icon={FlaskConical}
        label={SANDBOX_COPY.create}
        loadingLabel={SANDBOX_COPY.creating}
        loading={isPending}
        disabled={choice.type === "trade" && choice.loading}
        onPress={create}
      />
    </Card>
  );
}
