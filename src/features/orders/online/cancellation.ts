import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { scaledNumber, scaledText, toScaled } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import type { OnlineOrderCancellation } from "./api";

/** A payment made through a gateway, and how much of it is refunded through the same gateway. */
export type GatewayRefund = {
  attemptId: string;
  name: string;
  bnpl: boolean;
  refundable: bigint;
  providerRefunds: boolean;
  amount: number;
  via: "PROVIDER" | "PANEL";
  /** The refund's tracking number in the provider's panel, if the user has made the refund there by hand. */
  reference: string;
  refundId: string;
};

/** How the money that an order holds is divided when the order is cancelled. */
export type MoneySplit = {
  gatewayRefunds: GatewayRefund[];
  /** Refunded to the customer by a payment method other than a gateway. */
  refund: number;
  toCredit: number;
  forfeit: number;
};

/** False for a guest order, whose money cannot be kept as the customer's credit. */
export const hasCustomer = ({ partyId }: OnlineOrderDetail) => Boolean(partyId);

const sum = (amounts: readonly number[]) => amounts.reduce((total, amount) => total + toScaled(amount), 0n);

/**
 * Proposes the usual split: gateways refund what they can, and the rest becomes the customer's credit. A guest gets the
 * rest back by another method. If `canRefund` is false, the user may not refund money, so all refund amounts are 0.
 */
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

/** The money that is not assigned yet. Negative if more is assigned than the order holds. */
export function unassignedMoney({ advancesHeld }: OnlineOrderDetail, split: MoneySplit): bigint {
  const { gatewayRefunds, refund, toCredit, forfeit } = split;
  return (
    toScaled(advancesHeld) - sum([...gatewayRefunds.map(({ amount }) => amount), refund, toCredit, forfeit])
  );
}

export const exceedsRefundable = ({ amount, refundable }: GatewayRefund) => toScaled(amount) > refundable;

/** A refund made by hand needs its tracking number from the provider's panel, or nobody could trace it later. */
const lacksReference = ({ amount, via, reference }: GatewayRefund) =>
  amount > 0 && via === "PANEL" && reference.trim() === "";

/** Returns a text that asks for the first missing tracking number, or null if none is missing. */
export function missingReference({ gatewayRefunds }: MoneySplit): string | null {
  const refund = gatewayRefunds.find(lacksReference);
  return refund ? `شمارهٔ پیگیری استرداد ${refund.name} را بنویسید.` : null;
}

/** Whether all of the money is assigned, and every refund can be made as entered. */
export const isSplitComplete = (order: OnlineOrderDetail, split: MoneySplit, methodId: number): boolean =>
  unassignedMoney(order, split) === 0n &&
  (split.refund <= 0 || methodId !== 0) &&
  !split.gatewayRefunds.some((refund) => exceedsRefundable(refund) || lacksReference(refund));

const amountText = (amount: number) => scaledText(toScaled(amount));

type RefundByMethod = { paymentMethodId: number; refundId: string };

/** Builds the request. Parts of the split without an amount are left out. */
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
