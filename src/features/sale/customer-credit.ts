import { difference, sumOf } from "@/domain/money/reckon";
import { applyDepositCredit, isDocumentRefused } from "@/features/orders/sales-documents";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";

/** Amounts are floating-point numbers, so differences of up to half a unit count as rounding errors. */
const HALF_UNIT = 0.5;

export type SettledSale = {
  total: number;
  /** The amount received in money, without the customer's credit. */
  paid: number;
  /** The amount to be paid from the customer's credit. Less may actually be spent. */
  creditUsed: number;
  salesInvoiceId: string | number | null;
  isPaidInFull: boolean;
};

export type SpentCredit = { applied: number; isUncertain: boolean };

/**
 * Pays the rest of a recorded sale, but at most `creditUsed`, from the customer's credit. Never throws. A toast tells
 * the user if the credit did not pay all of that, or if the result is unknown.
 */
export async function spendCustomerCredit(sale: SettledSale): Promise<SpentCredit> {
  const due = Math.min(sale.creditUsed, Math.max(0, difference(sale.total, sale.paid) ?? 0));
  const spent =
    due > HALF_UNIT && sale.salesInvoiceId
      ? await spend(sale.salesInvoiceId, due)
      : { applied: 0, isUncertain: false };
  if (spent.isUncertain) {
    haptic.warning();
    Toast.show({
      type: "info",
      text1: "نتیجهٔ خرج اعتبار مشتری معلوم نیست",
      text2: "فروش ثبت شد؛ ماندهٔ حساب مشتری را بررسی کنید.",
    });
  } else if (spent.applied < due - HALF_UNIT) {
    haptic.warning();
    Toast.show({
      type: "info",
      text1: "اعتبار مشتری کامل خرج نشد",
      text2: "فروش ثبت شد و مانده به حساب مشتری است.",
    });
  }
  return spent;
}

async function spend(salesInvoiceId: string | number, amount: number): Promise<SpentCredit> {
  try {
    return { applied: await applyDepositCredit({ salesInvoiceId, amount }), isUncertain: false };
  } catch (error) {
    return { applied: 0, isUncertain: !isDocumentRefused(error) };
  }
}

/** Returns what the customer has paid and still owes for the sale, or null if it is certainly settled. */
export function unpaidRestOf(sale: SettledSale, { applied, isUncertain }: SpentCredit) {
  const paid = Math.min(sale.total, sumOf([sale.paid, applied]) ?? 0);
  const remaining = difference(sale.total, paid) ?? 0;
  const isSettled = remaining <= HALF_UNIT || (sale.isPaidInFull && sale.creditUsed === 0);
  return isUncertain || !isSettled ? { paid, remaining, uncertain: isUncertain } : null;
}
