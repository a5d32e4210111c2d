import { usePermissions } from "@/core/access/permission-checks";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { resolveTradeCatalogKey } from "@/domain/sandbox/trade-keywords";
import { haptic } from "@/ui/haptic";
import { useToast } from "@/ui/toast";
import { useBusinessProfile } from "../settings/business/api";
import { useResetSandbox } from "./api";

/** Builds a practice copy whose first build failed once more, from the samples of the shop's trade. */
export function useSandboxRetry() {
  const toast = useToast();
  const canManage = usePermissions().can("settings.sandbox");
  const { data: profile } = useBusinessProfile({ enabled: canManage });
  const { mutate, isPending } = useResetSandbox();
  const retry = () => {
    const key = resolveTradeCatalogKey(profile?.storeCategory);
    mutate(
      { mode: "full", source: { type: "trade", key } },
      {
        onError: (error) => {
          haptic.error();
          toast.show({ type: "error", text1: SANDBOX_COPY.resetFailed, text2: error.message });
        },
      },
    );
  };
  return { canManage, retry, pending: isPending };
}
