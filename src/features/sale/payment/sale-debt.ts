import { localDay } from "@/domain/dates/jalali";
import type { PaymentSettlement } from "@/domain/orders/calculator";
import { DEPOSIT_TOLERANCE, isDepositSale } from "@/domain/orders/deposit";
import type { Sale } from "../sale";

type UnpaidSale = Pick<Sale, "customerId" | "exchange" | "orderChannel" | "depositDueDate"> & {
  settlement: Pick<PaymentSettlement, "paidAmount" | "remainingAmount">;
  isInstallment: boolean;
};

/** Returns whether an amount is unpaid or a deposit sale is possible. All fields are false for installment sales. */
export function debtOf(sale: UnpaidSale) {
  const { customerId, exchange, orderChannel, settlement, isInstallment } = sale;
  const { paidAmount: paid, remainingAmount: remaining } = settlement;
  const isOpen = remaining > DEPOSIT_TOLERANCE && !isInstallment;
  // Deposit sales are picked up in the shop. If an order is shipped, its unpaid part can only be customer debt.
  const inPerson = orderChannel !== "online";
  const isDeposit =
    isOpen && exchange === null && isDepositSale({ customerId, inPerson: true, paid, remaining });
  // Fully paid, but the products are only picked up on the due date.
  const isPaidAhead =
    sale.depositDueDate !== null &&
    customerId !== null &&
    exchange === null &&
    !isInstallment &&
    inPerson &&
    paid > DEPOSIT_TOLERANCE &&
    !isOpen;
  return {
    hasOpenTerms: (isOpen && customerId !== null) || isPaidAhead,
    /** The sale is not fully paid, and no customer is selected who could owe the rest. */
    isWalkIn: isOpen && customerId === null && exchange === null,
    canBeDeposit: (isDeposit && inPerson) || isPaidAhead,
    /** The sale could be a deposit sale if it were not shipped. */
    isDepositToSend: isDeposit && !inPerson,
  };
}

/**
 * Returns why the sale cannot be recorded as a deposit sale (`problem`, or null), and possibly an alternative solution
 * (`otherWay`), which only `RemainderCard` shows.
 */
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
