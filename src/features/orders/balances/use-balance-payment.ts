/*
 * Holds the state and submission logic of a payment form for one open balance. The entered value
 * is split against the remaining balance on each render, and only the resulting amount is sent.
 * The reply then decides the ending: the sheet closes if everything was recorded, otherwise staff
 * see a notice in the sheet, or a toast if it has already closed.
 */
import { useState } from "react";
import type { Reply } from "@/core/http/reply";
import { type OpenBalanceRow, unrecordedAmount } from "@/domain/orders/open-balance";
import type { usePriceFormatter } from "@/money/price-formatter";
import { haptic } from "@/ui/haptic";
import { useSheetSubmit } from "@/ui/sheet/use-sheet-submit";
import { Toast } from "@/ui/toast";
import type { MethodAmount } from "../deposits/api";
import { useMethodChoice } from "../money-sheet/method-field";
import type { MoneyMethod } from "../money-sheet/method-pills";
import { type UnrecordedMoney, unrecordedMoneyTexts } from "../money-sheet/unrecorded-money-notice";
import { proposedAmount, splitPayment } from "./balance-payment";

/** Props shared by the two sheets that collect an open balance. */
export type BalancePaymentSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /**
   * Null while no balance has been chosen; `BalanceFormProps` narrows this to a real row, which
   * the hook requires.
   */
  row: OpenBalanceRow | null;
  methods: readonly MoneyMethod[];
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
};
export type BalanceFormProps = BalancePaymentSheetProps & { row: OpenBalanceRow };

/** Longer than the default, because this toast tells staff to give money back. */
const NOTICE_MS = 15_000;

type BalancePaymentOptions = BalanceFormProps & {
  send: (rows: MethodAmount[]) => Promise<Reply<number | null>>;
  failedText: string;
  onFailed?: (failure: unknown) => void;
};

/** A payment toward an open balance. If the balance has shrunk in the meantime, staff are told what to give back. */
export function useBalancePayment(options: BalancePaymentOptions) {
  const { row, methods, formatPrice, send, ...request } = options;
  // The proposal is computed once, so a later change of `row.remaining` leaves the entered value
  // alone but does change the split below.
  const [entered, setEntered] = useState(() => proposedAmount(row.remaining));
  const [unrecorded, setUnrecorded] = useState<UnrecordedMoney | null>(null);
  const method = useMethodChoice(methods);
  const { amount, excess, isShort } = splitPayment(entered, row.remaining);
  const money = (value: number) => formatPrice(value, row.currency);

  const { clearError, ...submission } = useSheetSubmit({
    ...request,
    // An amount of zero sends an empty list, not a row with zero money.
    send: () => send(amount > 0 ? [{ paymentMethodId: method.id, amount }] : []),
    onDone: ({ payload }, sheet) => {
      // A null payload means the reply did not state an amount, so the whole amount counts as
      // recorded.
      const received = payload ?? amount;
      const rest = unrecordedAmount(amount, received);
      if (rest === 0) {
        haptic.success();
        return sheet.close();
      }
      haptic.warning();
      // The excess was never part of the sent amount, so it is added: a rest of 30 and an excess
      // of 20 are reported as 50.
      const notice = { recorded: money(received), unrecorded: money(rest + excess) };
      if (sheet.isStillOpen()) return setUnrecorded(notice);
      const { title, text } = unrecordedMoneyTexts(notice);
      Toast.show({ type: "warning", text1: title, text2: text, duration: NOTICE_MS });
    },
  });
  return {
    ...submission,
    clearError,
    method,
    money,
    amount,
    excess,
    isShort,
    unrecorded,
    entered,
    // Changing the amount also clears the last error, which concerned the previous attempt.
    enter: (value: number) => {
      setEntered(value);
      clearError();
    },
  };
}

export type BalancePayment = ReturnType<typeof useBalancePayment>;
