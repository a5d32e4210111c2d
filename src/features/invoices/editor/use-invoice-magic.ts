/*
 * Connects the form-filling controller to the invoice form. A recognized result first gets the
 * shop's prices where it has none, then becomes a plan whose values are written into the form. The
 * controller gets back the plan and a way to undo it.
 */
import { todayIso } from "@/domain/dates/jalali";
import { nextLineKey } from "@/domain/invoices/draft-lines";
import { applyInvoicePick, planInvoiceMagic } from "@/features/finance/form-magic/plan-invoice";
import { useFormMagicController } from "@/features/finance/form-magic/use-form-magic-controller";
import { usePriceFormatter } from "@/money/price-formatter";
import { catalogPrices } from "./catalog-prices";
import type { InvoiceForm } from "./use-invoice-form";

/** Lets the user fill the invoice from a voice note or photos. Products without a price get the shop's price. */
export function useInvoiceMagic(form: InvoiceForm, { disabled }: { disabled: boolean }) {
  const { businessCurrencyCode, moneyReady } = usePriceFormatter();
  const { values, change, usualTaxRate } = form;
  return useFormMagicController({
    target: "sales-checkout",
    disabled: disabled || !moneyReady,
    getContext: () => ({ today: todayIso() }),
    apply: async (result, signal) => {
      // Null and undefined both count as missing here, but a price of 0 does not and is not looked
      // up.
      const unpriced = result.fields.lines.filter(
        ({ unitPrice, catalogUnitPrice }) => unitPrice === null && (catalogUnitPrice ?? null) === null,
      );
      const prices = await catalogPrices(unpriced);
      // The user can cancel while the prices load; throwing here leaves the form untouched.
      if (signal.aborted) throw new Error("cancelled");
      const plan = planInvoiceMagic(values, result, {
        currencyCode: businessCurrencyCode,
        defaultTaxRatePercent: usualTaxRate,
        catalogPrice: (variantId) => prices.get(variantId) ?? null,
        nextKey: nextLineKey,
      });
      change(plan.next);
      // Undo writes back all values as they were when this `apply` was created.
      return { plan, undo: () => change(values) };
    },
    pick: (pick) => change(applyInvoicePick(values, pick)),
  });
}
