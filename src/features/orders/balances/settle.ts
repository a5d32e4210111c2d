import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { asRecord } from "@/core/errors";
import { readReply } from "@/core/http/reply";
import { amount, orNull, type Read } from "@/core/http/shape";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import type { OpenBalanceRow } from "@/domain/orders/open-balance";
import type { MethodAmount } from "../deposits/api";
import { CUSTOMER_MONEY_KEYS } from "../refresh";
import { sendOnce } from "../send-once";
import { useOrderWrite } from "../use-order-write";
import { fetchBalances, openBalanceRequests as service } from "./api";

type Id = number | string;

/** Reads how much of the payment the service has recorded; null if the response does not say. */
const readReceived: Read<number | null> = (payload) => orNull(amount)(asRecord(payload)?.received);

const changedKeys = () => CUSTOMER_MONEY_KEYS;
const withKey = (key: string) => ({ headers: { "idempotency-key": key } });

export type CompleteDepositOrderInput = {
  salesOrderId: Id;
  /** "CREDIT": the part of the balance that `rows` do not pay stays on the customer's account. */
  settlementTerms: "CASH" | "CREDIT";
  dueDate: string | null;
  rows: MethodAmount[];
  creditOverrideReason?: string;
};

/** The mutation that completes a deposit order: issues its invoice and records the rest as paid or as a debt. */
export function useCompleteDepositOrder() {
  const [attempt] = useState(() => new AttemptKey());
  // By order id. Retries reuse the invoice id, even with changed input, so that an order never gets two invoices.
  const [invoiceIds] = useState(() => new Map<Id, string>());
  return useOrderWrite<CompleteDepositOrderInput, number | null>({
    send: async ({ salesOrderId, settlementTerms, dueDate, rows, creditOverrideReason }) => {
      const invoiceId = invoiceIds.get(salesOrderId) ?? newStockDocumentId();
      invoiceIds.set(salesOrderId, invoiceId);
      const reason = creditOverrideReason?.trim();
      const body = {
        invoiceId,
        settlementTerms,
        ...(settlementTerms === "CREDIT" && dueDate && { dueDate }),
        ...(rows.length > 0 && { rows }),
        ...(reason && { creditOverrideReason: reason }),
      };
      const key = attempt.of([salesOrderId, body]);
      const order = service["deposit-orders"]({ id: salesOrderId });
      const result = await order.complete.post(body, withKey(key));
      const reply = readReply(result, "تکمیل سفارش بیعانه‌ای ناموفق بود", readReceived);
      invoiceIds.delete(salesOrderId);
      attempt.done(key);
      return reply;
    },
    changedKeys,
    doneText: "سفارش تحویل شد",
  });
}

/** Returns what is still owed now, or undefined if the service no longer lists the balance, because it is settled. */
async function fetchRemaining({ key, kind, party }: OpenBalanceRow) {
  const { items } = await fetchBalances({ customerId: party?.customerId ?? undefined }, kind);
  return items.find((row) => row.key === key)?.remaining;
}

export function useCollectInvoice() {
  return useOrderWrite<{ row: OpenBalanceRow; rows: MethodAmount[] }, number | null>({
    send: ({ row, rows }) => {
      const id = row.creditInvoice?.invoiceId ?? row.id;
      return sendOnce(
        { slot: `invoice:${id}`, input: rows, seen: row.remaining, look: () => fetchRemaining(row) },
        async (key) =>
          readReply(
            await service.invoices({ id }).collect.post({ rows }, withKey(key)),
            "ثبت دریافت ناموفق بود",
            readReceived,
          ),
      );
    },
    changedKeys,
    doneText: "دریافت ثبت شد",
  });
}
