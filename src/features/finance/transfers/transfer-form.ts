import { amountError, buildResult, type FormBuildResult, noteAndDay } from "../documents/record-form";
import type { TransferInput } from "../treasury/record/api";

export const TRANSFER_SAME_ACCOUNT = "حساب مبدأ و مقصد نمی‌تواند یکی باشد.";

export interface TransferForm {
  fromAccountId: string | null;
  toAccountId: string | null;
  amount: number;
  feeAmount: number;
  daysAgo: number;
  note: string;
  /** Whether either account is a till's cash drawer. */
  drawer: boolean;
  /** The shift that the cash belongs to: null for "between two shifts", undefined without a valid choice. */
  shiftId?: string | null;
}

export type TransferField = "from" | "to" | "amount" | "fee" | "shift";

/** Returns the transfer to send, or an error for each invalid field. */
export function buildTransferInput(
  form: TransferForm,
  now: Date = new Date(),
): FormBuildResult<TransferInput, TransferField> {
  const { fromAccountId, toAccountId, amount, feeAmount, drawer, shiftId } = form;
  const errors = {
    from: fromAccountId ? undefined : "پول از کدام حساب برداشته شد؟",
    to: destinationError(fromAccountId, toAccountId),
    amount: amountError(amount),
    fee: Number.isInteger(feeAmount) && feeAmount >= 0 ? undefined : "کارمزد باید عدد صحیح و نامنفی باشد.",
    shift:
      drawer && shiftId === undefined
        ? "مشخص کنید این وجه مال کدام شیفت است، یا «بین دو شیفت» را بزنید."
        : undefined,
  };
  return buildResult(errors, () => ({
    fromAccountId: fromAccountId ?? "",
    toAccountId: toAccountId ?? "",
    amount,
    ...(feeAmount > 0 && { feeAmount }),
    ...noteAndDay(form.note, form.daysAgo, now),
    ...(drawer && { shiftId }),
  }));
}

function destinationError(from: string | null, to: string | null): string | undefined {
  if (!to) return "پول به کدام حساب رفت؟";
  return to === from ? TRANSFER_SAME_ACCOUNT : undefined;
}
