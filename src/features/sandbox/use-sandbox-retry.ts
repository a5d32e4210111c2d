/*
 * Sends a full reset with a trade source, and reports a failure as a toast, so `retry` needs no
 * error handling by its caller.
 */
import { usePermissions } from "@/core/access/permission-checks";
import { SANDBOX_COPY } from "@/domain/sandbox/sandbox-copy";
import { resolveTradeCatalogKey } from "@/domain/sandbox/trade-keywords";
import { useBusinessProfile } from "@/records/business";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useResetSandbox } from "./api";

/** Lets the user repeat a failed first build of the practice copy, always with the sample data of the shop's trade. */
export function useSandboxRetry() {
  const canManage = usePermissions().can("settings.sandbox");
  // The profile is only needed to find the trade, so it is not loaded for users who lack the
  // permission.
  const { data: profile } = useBusinessProfile({ enabled: canManage });
  const { mutateAsync } = useResetSandbox();
  const { submit, isSubmitting } = useSubmitOnce(async () => {
    // Resolved at the press, from the profile as last rendered; `storeCategory` is undefined if
    // that has not loaded.
    const key = resolveTradeCatalogKey(profile?.storeCategory);
    try {
      await mutateAsync({ mode: "full", source: { type: "trade", key } });
    } catch (error) {
      haptic.error();
      const text2 = error instanceof Error ? error.message : undefined;
      Toast.show({ type: "error", text1: SANDBOX_COPY.resetFailed, text2 });
    }
  });
  return { canManage, retry: () => void submit(), pending: isSubmitting };
}
