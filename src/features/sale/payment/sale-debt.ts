import { localDay } from "@/domain/dates/jalali";
import type { PaymentSettlement } from "@/domain/orders/calculator";
import { DEPOSIT_TOLERANCE, isDepositSale } from "@/domain/orders/deposit";
import type { Sale } from "../sale";

type UnpaidSale = Pick<Sale, "customerId" | "exchange" | "orderChannel" | "depositDueDate"> & {
  settlement: Pick<PaymentSettlement, "paidAmount" | "remainingAmount">;
  isInstallment: boolean;
};

/** What becomes of the part of a sale that is not paid now. In installments it has terms of its own. */
export function debtOf(sale: UnpaidSale) {
  const { customerId, exchange, orderChannel, settlement, isInstallment } = sale;
  const { paidAmount: paid, remainingAmount: remaining } = settlement;
  const isOpen = remaining > DEPOSIT_TOLERANCE && !isInstallment;
  // A parcel is sent from an order on account; a deposit ends at the counter.
  const inPerson = orderChannel !== "online";
  const isDeposit =
    isOpen && exchange === null && isDepositSale({ customerId, inPerson: true, paid, remaining });
  // With the last of the money the goods are not handed over yet.
  const isPaidAhead =
    sale.depositDueDate !== null &&
    customerId !== null &&
    exchange === null &&
    !isInstallment &&
    inPerson &&
    paid > DEPOSIT_TOLERANCE &&
    !isOpen;
  return {
    isOwed: (isOpen && customerId !== null) || isPaidAhead,
    /** Nobody is there to owe it. */
    isWalkIn: isOpen && customerId === null && exchange === null,
    canBeDeposit: (isDeposit && inPerson) || isPaidAhead,
    /** It could be a deposit, were it not to be sent. */
    isDepositToSend: isDeposit && !inPerson,
  };
}

/** Why the payments so far cannot be a deposit. Its card has room for another way out, too. */
export function depositProblem({ payments, depositDueDate }: Pick<Sale, "payments" | "depositDueDate">) {
  if (payments.some(({ fromCredit }) => fromCredit))
    return {
      problem: "از اعتبار مشتری بیعانه گرفته نمی‌شود. «نسیه» را بزنید",
      otherWay:
        "ردیف اعتبار را حذف کنید، اعتبار را در «رسیدهای بیعانه» برگردانید و همان پول را اینجا بگیرید.",
    };
  const isLate = depositDueDate !== null && depositDueDate < localDay();
  return { problem: isLate ? "موعد تسویه گذشته است؛ موعد دیگری انتخاب کنید." : null };
}
