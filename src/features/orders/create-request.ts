import {
  buildOrderCreatePayload,
  type OrderCreateBody,
  type OrderCreateInput,
} from "@/domain/orders/create-payload";
import { generateUuidV7 } from "@/domain/uuid";

export type CreateOrderInput = OrderCreateInput & {
  /** The key of the sale: a retry carries the same one, so that the sale is recorded once. */
  commandKey?: string | null;
  /** Why the customer may owe more than their limit. */
  creditOverrideReason?: string | null;
  /** The day until which a deposit holds the goods. */
  depositDueDate?: string | null;
  /** The installments that the customer asks for, as the payment step has built them. */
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
