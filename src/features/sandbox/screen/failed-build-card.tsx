/*
 * Shows that a build of the practice copy failed, and offers to try again. `FailedBuildCard` adds
 * the frame, the title and a default text around `BuildFailure`, which can also be used without
 * them. The reason comes in as a prop, while the permission and the retry come from
 * `useSandboxRetry`.
 */
import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useSandboxRetry } from "../use-sandbox-retry";
import { Card, CardTitle } from "./card";

/**
 * `||` makes an empty error text fall back to the default too, which `??` would not.
 */
export const FailedBuildCard = ({ error }: { error?: string | null }) => (
  <Card tone="sandbox">
    <CardTitle icon={CircleAlert} color="warningText">
      {SANDBOX_COPY.buildFailedTitle}
    </CardTitle>
    <BuildFailure text={error || SANDBOX_COPY.buildFailed} />
  </Card>
);

/** Shows why the build failed, with a retry button for users who may manage practice copies. */
export function BuildFailure({ text }: { text: string }) {
  const { canManage, retry, pending } = useSandboxRetry();
  return (
    <>
      <Text className="text-[13px]">{text}</Text>
      {canManage ? (
        <AppButton
          icon={RefreshCw}
          label={SANDBOX_COPY.retry}
          disabled={pending}
          onPress={withImpact(retry)}
        />
      ) : null}
    </>
  );
}
