const MIN_REASON_LENGTH = 2;

type CancelInput = {
  refund: number;
  /** 0 until a method is chosen. */
  methodId: number;
  reason: string;
  reasonLabel: string;
};

/** Asks for the first input that is still missing to cancel an order, from the top of the sheet down. */
export function missingInput({ refund, methodId, reason, reasonLabel }: CancelInput): string | null {
  if (refund > 0 && methodId === 0) return "روش برگرداندن را انتخاب کنید.";
  return reason.trim().length < MIN_REASON_LENGTH ? `${reasonLabel} را بنویسید.` : null;
}
