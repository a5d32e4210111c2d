import { useCallback, useMemo, useState } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { daysBetween, todayIso } from "@/domain/dates/jalali";
import type { ChangeItems } from "@/features/inventory/lines/line-changes";
import { usePriceFormatter } from "@/money/price-formatter";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { isPickedDay } from "@/ui/calendar/use-days-ago";
import { showDraftRestored, useNewRecordDraft } from "@/ui/form/use-form-draft";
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

/** The state of the purchase form: the user's input, the totals, the branch and the draft. */
export function usePurchaseForm(keepsDraft: boolean) {
  const [values, setValues] = useState(EMPTY_PURCHASE);
  const { totals } = useMemo(() => calculatePurchase(values), [values]);
  const branch = useOperationalBranch(values.chosenBranchId);
  const { can, unknown } = usePermissions();
  const { businessCurrencyCode: currencyCode, moneyReady } = usePriceFormatter();
  const isDirty = isPurchaseDirty(values);
  const draft = useNewRecordDraft({
    scope: moneyReady ? "purchase" : null,
    value: useMemo(() => ({ values, currencyCode, day: todayIso() }), [values, currencyCode]),
    isEmpty: !isDirty || !keepsDraft,
    onRestored: (restored) => {
      // Ignore a draft in another currency. Between rial and toman, its amounts would be off by a factor of ten.
      if (restored.currencyCode !== currencyCode) return;
      const { daysAgo } = restored.values;
      // `daysAgo` counts from the day on which the draft was stored, so by now a picked date may be more days ago.
      const passed = isPickedDay(daysAgo) ? daysBetween(restored.day, todayIso()) : 0;
      setValues({ ...restored.values, daysAgo: daysAgo + passed });
      showDraftRestored();
    },
  });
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
    isDirty,
    draft,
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

/** Returns the fields that a voice note or photos can fill. */
function fillable(values: PurchaseValues): PurchaseMagicState {
  const { supplierPartyId, items, discountTotal, shippingTotal, supplierInvoiceNo, description, daysAgo } =
    values;
  return { supplierPartyId, items, discountTotal, shippingTotal, supplierInvoiceNo, description, daysAgo };
}
