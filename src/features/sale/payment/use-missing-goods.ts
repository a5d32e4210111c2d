import { useBusinessId } from "@/core/session/business-store";
import { exchangeSlot, openCommand } from "@/features/orders/command-keys";
import { usePOSProducts } from "@/records/products/sale-catalogue";
import { missingStock } from "../sale-product";
import { useSellFlowStore } from "../store";
import type { PaymentStep } from "./use-payment-step";

/** Names the goods of which the branch has less than the cart, as far as the first step has read its stock. */
export function useMissingGoods({ items, isFrozen }: Pick<PaymentStep, "items" | "isFrozen">): string | null {
  const branchId = useSellFlowStore((sale) => sale.branchId);
  // Then this very sale or exchange may have taken them.
  const isExchangeOpen = openCommand(exchangeSlot(useBusinessId())) !== undefined;
  const isUnanswered = useSellFlowStore((sale) => sale.unanswered !== null) || isExchangeOpen;
  const { data: products } = usePOSProducts({ branchId }, { enabled: false });
  const missing = items.filter((item) =>
    missingStock(
      item,
      products?.find(({ id }) => id === item.variantId),
    ),
  );
  return missing.length > 0 && !isFrozen && !isUnanswered
    ? `موجودی کافی نیست: ${missing.map(({ name }) => name).join("، ")}`
    : null;
}
