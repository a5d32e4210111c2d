import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { scaledNumber, scaledText, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import type { OnlineOrderCancellation } from "./api";

/** Money that goes back the way it came. */
export type GatewayRefund = {
  attemptId: string;
  name: string;
  bnpl: boolean;
  refundable: bigint;
  providerRefunds: boolean;
  amount: number;
  via: "PROVIDER" | "PANEL";
  /** Its number in the provider's panel, where the user has sent it back by hand. */
  reference: string;
  refundId: string;
};

/** What becomes of the money that a cancelled order holds. */
export type MoneySplit = {
  gatewayRefunds: GatewayRefund[];
  /** Back to the customer by another method. */
  refund: number;
  toCredit: number;
  forfeit: number;
};

/** A guest has no account on which money could stay. */
export const hasCustomer = ({ partyId }: OnlineOrderDetail) => Boolean(partyId);

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + toScaled(amount), 0n);

/** Begins with what usually happens: gateways give back what they can, and the rest stays the customer's. */
export function startSplit(order: OnlineOrderDetail, canRefund: boolean): MoneySplit {
  const gatewayRefunds = order.gatewayAttempts
    .map((attempt) => ({ ...attempt, refundable: toScaled(attempt.refundable) }))
    .filter(({ refundable }) => refundable > 0n)
    .map(
      ({ id, providerName, bnpl, refundable, providerRefunds }): GatewayRefund => ({
        attemptId: id,
        name: providerName,
        bnpl,
        refundable,
        providerRefunds,
        amount: canRefund ? scaledNumber(refundable) : 0,
        via: providerRefunds ? "PROVIDER" : "PANEL",
        reference: "",
        refundId: newStockDocumentId(),
      }),
    );
  const rest = toScaled(order.advancesHeld) - sum(gatewayRefunds.map(({ amount }) => amount));
  const left = rest > 0n ? scaledNumber(rest) : 0;
  const isCustomers = hasCustomer(order);
  return {
    gatewayRefunds,
    refund: !isCustomers && canRefund ? left : 0,
    toCredit: isCustomers ? left : 0,
    forfeit: 0,
  };
}

/** Below zero when more is given away than the order holds. */
export function unassignedMoney({ advancesHeld }: OnlineOrderDetail, split: MoneySplit): bigint {
  const { gatewayRefunds, refund, toCredit, forfeit } = split;
  return (
    toScaled(advancesHeld) - sum([...gatewayRefunds.map(({ amount }) => amount), refund, toCredit, forfeit])
  );
}

export const exceedsRefundable = ({ amount, refundable }: GatewayRefund) => toScaled(amount) > refundable;

/** Money sent back by hand is traced by its number in the provider's panel. */
const lacksReference = ({ amount, via, reference }: GatewayRefund) =>
  amount > 0 && via === "PANEL" && reference.trim() === "";

/** Asks for the first tracking number that is still missing. */
export function missingReference({ gatewayRefunds }: MoneySplit): string | null {
  const refund = gatewayRefunds.find(lacksReference);
  return refund ? `شمارهٔ پیگیری استرداد ${refund.name} را بنویسید.` : null;
}

/** All of the money has somewhere to go, and can go there. */
export const isSplitComplete = (order: OnlineOrderDetail, split: MoneySplit, methodId: number): boolean =>
  unassignedMoney(order, split) === 0n &&
  (split.refund <= 0 || methodId !== 0) &&
  !split.gatewayRefunds.some((refund) => exceedsRefundable(refund) || lacksReference(refund));

const amountText = (amount: number) => scaledText(toScaled(amount));

type RefundByMethod = { paymentMethodId: number; refundId: string };

/** Only what has an amount is sent. */
export function cancellationOf(
  reason: string,
  { gatewayRefunds, refund, toCredit, forfeit }: MoneySplit,
  { paymentMethodId, refundId }: RefundByMethod,
): OnlineOrderCancellation {
  const refunded = gatewayRefunds.filter(({ amount }) => amount > 0);
  return {
    reason: reason.trim(),
    ...(refunded.length > 0 && {
      gatewayRefunds: refunded.map((one) => ({
        attemptId: one.attemptId,
        amount: amountText(one.amount),
        via: one.via,
        reference: one.via === "PANEL" ? one.reference.trim() : null,
        refundId: one.refundId,
      })),
    }),
    ...(refund > 0 && { refunds: [{ amount: amountText(refund), paymentMethodId }], refundId }),
    ...(toCredit > 0 && { toCredit: amountText(toCredit) }),
    ...(forfeit > 0 && { forfeit: amountText(forfeit) }),
  };
}
