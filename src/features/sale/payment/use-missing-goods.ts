import { useBusinessId } from "@/core/session/business-store";
import { faNumber } from "@/domain/text/fa-number";
import { exchangeSlot, openCommand } from "@/features/orders/command-keys";
import { useBranchName } from "@/records/branches/use-branch-name";
import { usePOSProducts } from "@/records/products/sale-catalogue";
import { stockWarning } from "../sale-product";
import { useSellFlowStore } from "../store";
import type { PaymentStep } from "./use-payment-step";

/** Limits the names in the warning, so that the payments stay on screen. The cart marks all missing products. */
const MOST_NAMES = 3;

/** Returns a warning if the branch lacks stock for the cart, or null. Uses only cached stock and fetches nothing. */
export function useMissingGoods({ items, isFrozen }: Pick<PaymentStep, "items" | "isFrozen">): string | null {
  const branchId = useSellFlowStore((sale) => sale.branchId);
  const branchName = useBranchName(branchId);
  // After a submission without a reply, this very sale or exchange may have reduced the stock, so show no warning.
  const isExchangeOpen = openCommand(exchangeSlot(useBusinessId())) !== undefined;
  const isUnanswered = useSellFlowStore((sale) => sale.unanswered !== null) || isExchangeOpen;
  const { data: products } = usePOSProducts({ branchId }, { enabled: false });
  const missing = items.filter((item) =>
    stockWarning(
      item,
      products?.find(({ id }) => id === item.variantId),
    ),
  );
  if (missing.length === 0 || isFrozen || isUnanswered) return null;
  const names = missing.slice(0, MOST_NAMES).map(({ name }) => name);
  const others = missing.length - names.length;
  return `موجودی ${branchName ? `«${branchName}» ` : ""}کافی نیست: ${names.join("، ")}${others > 0 ? ` و ${faNumber(others)} کالای دیگر` : ""}`;
}
