import { maxAmount, type Quantity } from "../money/amount";
import type { AttentionItemKind } from "./attention";
import type { SalesInvoice } from "./sales-invoice";

export type ReturnBasisLine = {
  index: number;
  originLineId: string;
  originQuantity: Quantity;
  /** The quantity that was returned before this line, according to the return. */
  claimedBefore: Quantity;
  /** The same quantity according to the server's records and the earlier lines of this return. */
  serverBefore: Quantity;
  returnQuantity: Quantity;
  /** The part of `returnQuantity` that exceeds what was left to return. */
  overQuantity: Quantity;
  drift: boolean;
};

/**
 * Checks a return against the server's records: whether it states correctly how much was returned before, and whether
 * it returns more than was left.
 */
export function assessReturnBasis(
  returned: SalesInvoice,
  origin: SalesInvoice,
  returnedBefore: ReadonlyMap<string, Quantity>,
): { attention: AttentionItemKind[]; lines: ReturnBasisLine[] } {
  const originQuantities = new Map(origin.lines.map(({ id, quantity }) => [id, quantity]));
  const running = new Map(returnedBefore);
  const lines = returned.lines.flatMap((line, index): ReturnBasisLine[] => {
    const { originLineId, returnedQuantityBefore: claimedBefore, quantity: returnQuantity } = line;
    const originQuantity = originQuantities.get(originLineId ?? "");
    if (originLineId === null || originQuantity === undefined || claimedBefore === null) return [];

    const serverBefore = running.get(originLineId) ?? 0n;
    running.set(originLineId, serverBefore + returnQuantity);
    const beyondSold = (quantity: Quantity) => maxAmount(quantity - originQuantity, 0n);
    return [
      {
        index,
        originLineId,
        originQuantity,
        claimedBefore,
        serverBefore,
        returnQuantity,
        overQuantity: beyondSold(serverBefore + returnQuantity) - beyondSold(serverBefore),
        drift: claimedBefore !== serverBefore,
      },
    ];
  });

  const attention: AttentionItemKind[] = [];
  if (lines.some((line) => line.drift)) attention.push("RETURN_BASIS_DRIFT");
  if (lines.some((line) => line.overQuantity > 0n)) attention.push("OVER_RETURN");
  return { attention, lines };
}
