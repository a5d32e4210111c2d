import { useMemo } from "react";
import { usePermissions } from "@/core/access/permission-checks";

/**
 * What the user may do with online orders: nothing until the permissions have loaded. If loading them failed, all is
 * offered and the service decides.
 */
export function useOnlineOrderPermissions() {
  const { unknown, can } = usePermissions();
  return useMemo(() => {
    const holds = (...keys: Parameters<typeof can>[0][]) => unknown || keys.every(can);
    return {
      process: holds("orders.process"),
      shipping: holds("orders.shipping"),
      followups: holds("orders.followups"),
      cancel: holds("orders.cancel"),
      recordPayments: holds("payments.record"),
      refund: holds("payments.refund"),
      reviewReceipts: holds("payments.review_receipts"),
      installments: holds("installments.manage"),
      overrideCredit: holds("parties.manage"),
      courierHandOver: holds("treasury.record", "treasury.view"),
    };
  }, [unknown, can]);
}

export type OnlineOrderPermissions = ReturnType<typeof useOnlineOrderPermissions>;
