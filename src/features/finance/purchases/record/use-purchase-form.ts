import { useCallback, useMemo, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { todayIso } from "@/domain/dates/jalali";
import type { ChangeItems } from "@/features/inventory/lines/line-changes";
import { usePriceFormatter } from "@/money/price-formatter";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import type { FormMagicHost } from "../../form-magic/magic-flow";
import {
  applyPurchasePick,
  type PurchaseMagicState,
  planPurchaseMagic,
} from "../../form-magic/plan-purchase";
import {
  buildPurchaseInput,
  calculatePurchase,
  EMPTY_PURCHASE,
  isPurchaseDirty,
  type PurchaseValues,
} from "./purchase-form";

/** What is written on a purchase invoice, and what follows from it. */
export function usePurchaseForm() {
  const [values, setValues] = useState(EMPTY_PURCHASE);
  const { totals } = useMemo(() => calculatePurchase(values), [values]);
  const branch = useOperationalBranch(values.chosenBranchId);
  const { can, unknown } = usePermissions();
  const { businessCurrencyCode: currencyCode } = usePriceFormatter();
  const mayReceive = unknown || can("inventory.documents");
  const receivesNow = mayReceive && values.receipt === "now";

  const change = (changes: Partial<PurchaseValues>) => setValues((current) => ({ ...current, ...changes }));
  const changeItems: ChangeItems = useCallback(
    (update) => setValues((current) => ({ ...current, items: update(current.items) })),
    [],
  );

  const magic: Pick<FormMagicHost<"purchase-invoice">, "apply" | "pick" | "getContext"> = {
    getContext: () => ({ branchId: branch.branchId, today: todayIso() }),
    apply: (result) => {
      const before = fillable(values);
      const plan = planPurchaseMagic(before, result, { currencyCode, today: todayIso() });
      change(plan.next);
      return { plan, undo: () => change(before) };
    },
    pick: (pick) => setValues((current) => ({ ...current, ...applyPurchasePick(fillable(current), pick) })),
  };

  return {
    values,
    totals,
    isDirty: isPurchaseDirty(values),
    change,
    changeItems,
    branch,
    mayReceive,
    receivesNow,
    build: () =>
      buildPurchaseInput(values, {
        branchId: branch.branchId,
        asksForBranch: branch.state === "ready",
        receivesNow,
      }),
    magic,
  };
}

export type PurchaseFormState = ReturnType<typeof usePurchaseForm>;

/** What a voice note or photos can fill. */
function fillable(values: PurchaseValues): PurchaseMagicState {
  const { supplierPartyId, items, discountTotal, shippingTotal, supplierInvoiceNo, description, daysAgo } =
    values;
  return { supplierPartyId, items, discountTotal, shippingTotal, supplierInvoiceNo, description, daysAgo };
}
