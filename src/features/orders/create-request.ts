import {
  buildOrderCreatePayload,
  type OrderCreateBody,
  type OrderCreateInput,
} from "@/domain/orders/create-payload";
import { generateUuidV7 } from "@/domain/uuid";

export type CreateOrderInput = OrderCreateInput & {
  /** The sale's idempotency key: a retry uses the same one, so that the sale is recorded only once. */
  commandKey?: string | null;
  /** Why the customer may exceed their credit limit. */
  creditOverrideReason?: string | null;
  /** The day by which the customer must pay the rest of a deposit sale, or pick up the products if all is paid. */
  depositDueDate?: string | null;
  /** The terms, number of installments and guarantees, as built by the sale's payment step. */
  installment?: object | null;
};

export type CreateOrderBody = OrderCreateBody & {
  depositDueDate?: string;
  installment?: object;
  creditOverrideReason?: string;
};

export function buildCreateOrderRequest(input: CreateOrderInput): {
  body: CreateOrderBody;
  idempotencyKey: string;
} {
  const { commandKey, creditOverrideReason, depositDueDate, installment, ...order } = input;
  const reason = creditOverrideReason?.trim();
  const body = buildOrderCreatePayload({
    ...order,
    localId: order.localId || commandKey,
    manualDiscount: { type: order.manualDiscountType, value: order.manualDiscountValue },
  });
  return {
    body: {
      ...body,
      ...(depositDueDate && { depositDueDate }),
      ...(installment && { installment }),
      ...(reason && { creditOverrideReason: reason }),
    },
    idempotencyKey: commandKey || generateUuidV7(),
  };
}
