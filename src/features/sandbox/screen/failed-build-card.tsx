import CircleAlert from "lucide-react-native/icons/circle-alert";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { AppButton } from "@/ui/app-button";
import { haptic } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useSandboxRetry } from "../use-sandbox-retry";
import { Card, CardTitle } from "./card";

export function FailedBuildCard({ error }: { error?: string | null }) {
  const { canManage, retry, pending } = useSandboxRetry();
  return (
    <Card tone="sandbox">
      <CardTitle icon={CircleAlert} color="warningText">
        {SANDBOX_COPY.buildFailedTitle}
      </CardTitle>
      <Text className="text-[13px]">{error || SANDBOX_COPY.buildFailed}</Text>
      {canManage ? (
        <AppButton
          icon={RefreshCw}
          label={SANDBOX_COPY.retry}
          disabled={pending}
          onPress={() => {
            haptic.impact();
            retry();
          }}
        />
      ) : null}
    </Card>
  );
}
