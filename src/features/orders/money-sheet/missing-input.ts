const MIN_REASON_LENGTH = 2;

type CancelInput = {
  refund: number;
  /** 0 until a method is chosen. */
  methodId: number;
  reason: string;
  reasonLabel: string;
};

/** Returns a text that asks for the topmost missing input of a cancellation sheet, or null if none is missing. */
export function missingInput({ refund, methodId, reason, reasonLabel }: CancelInput): string | null {
  if (refund > 0 && methodId === 0) return "روش برگرداندن را انتخاب کنید.";
  return reason.trim().length < MIN_REASON_LENGTH ? `${reasonLabel} را بنویسید.` : null;
}
