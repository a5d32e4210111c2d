import AsyncStorage from "@react-native-async-storage/async-storage";
import { manualDiscountTypes } from "@/domain/orders/calculator";
import { isCalendarDay } from "@/domain/orders/deposit";
import { INVOICE_ADJUSTMENT_DIRECTIONS, INVOICE_ADJUSTMENT_MODES } from "@/domain/orders/invoice-adjustments";
import {
  type CartLine,
  DEFAULT_SHIPPING,
  type SaleAdjustmentRow,
  type SaleDraft,
  type SalePayment,
  type SaleShipping,
  type UnansweredSubmission,
} from "./sale";

type Id = string | number | null | undefined;

export function saleDraftKeyFor(businessId: Id): string {
  return `mobile-order-create-draft:${businessId ?? "default"}`;
}

export function returnDraftKeyFor(businessId: Id, orderId: string | number): string {
  return `mobile-order-return-draft:${businessId ?? "default"}:${orderId}`;
}

/** Whether the draft contains anything that the user would miss. */
export function isMeaningfulSaleDraft(draft: Partial<SaleDraft>): boolean {
  const { shippingCost = 0, ...recipient } = draft.shipping ?? {};
  const lists = [draft.items, draft.payments, draft.appliedDiscountCodes, draft.adjustments];
  const texts = [draft.description, draft.discountCodeInput, ...Object.values(recipient)];
  return (
    lists.some((list) => list && list.length > 0) ||
    texts.some((text) => text?.trim()) ||
    draft.customerId != null ||
    draft.unanswered != null ||
    Boolean(draft.manualDiscountType) ||
    (draft.manualDiscountValue ?? 0) > 0 ||
    draft.orderChannel === "online" ||
    shippingCost > 0
  );
}

type Fields = Record<string, unknown>;
const isRecord = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);
const isNumber = (value: unknown) => typeof value === "number";
const isText = (value: unknown) => typeof value === "string";

const isCartLine = (line: unknown): line is CartLine =>
  isRecord(line) &&
  [line.variantId, line.productId, line.quantity, line.unitPrice].every(isNumber) &&
  isText(line.name);

const isPayment = (payment: unknown): payment is SalePayment =>
  isRecord(payment) &&
  [payment.paymentMethodId, payment.amount].every(isNumber) &&
  isText(payment.paymentMethodLabel);

const isAdjustment = (row: unknown): row is SaleAdjustmentRow =>
  isRecord(row) &&
  [row.key, row.typeId, row.name].every(isText) &&
  INVOICE_ADJUSTMENT_DIRECTIONS.some((direction) => direction === row.direction) &&
  INVOICE_ADJUSTMENT_MODES.some((mode) => mode === row.mode) &&
  Number.isFinite(row.value);

/** Reads cart fingerprints. An earlier app version joined them into one string; each starts with `{"creditUsed":`. */
const cartsIn = (stored: unknown) =>
  [stored].flat().flatMap((text) => (isText(text) ? text.split(/(?=\{"creditUsed":)/) : []));

function readUnanswered(stored: Fields): UnansweredSubmission | null {
  // An earlier app version stored `carts` as `fingerprint`, and set it to "" once the sale was known to be recorded.
  const { commandKey, fingerprint, carts = fingerprint, isRecorded = fingerprint === "" } = stored;
  const beforeRefill = cartsIn(stored.beforeRefill);
  return isText(commandKey)
    ? { commandKey, carts: cartsIn(carts), beforeRefill, isRecorded: isRecorded === true }
    : null;
}

const isManualDiscountType = (value: unknown): value is SaleDraft["manualDiscountType"] =>
  value === "" || manualDiscountTypes.some((type) => type === value);

function readShipping(stored: Fields): SaleShipping {
  const fields = Object.entries(DEFAULT_SHIPPING).map(([name, empty]) => [
    name,
    typeof stored[name] === typeof empty ? stored[name] : empty,
  ]);
  return Object.fromEntries(fields);
}

/** Returns the valid fields of a stored draft, which an earlier version of the app may have written. */
export function readSaleDraft(stored: unknown): Partial<SaleDraft> {
  if (!isRecord(stored)) return {};
  const draft: Partial<SaleDraft> = {};
  if (typeof stored.branchId === "number") draft.branchId = stored.branchId;
  if (typeof stored.branchBefore === "number") draft.branchBefore = stored.branchBefore;
  if (typeof stored.customerId === "number" || stored.customerId === null)
    draft.customerId = stored.customerId;
  if (typeof stored.description === "string") draft.description = stored.description;
  if (stored.orderChannel === "online" || stored.orderChannel === "in_person")
    draft.orderChannel = stored.orderChannel;
  if (Array.isArray(stored.items)) draft.items = stored.items.filter(isCartLine);
  if (Array.isArray(stored.payments)) draft.payments = stored.payments.filter(isPayment);
  if (typeof stored.discountCodeInput === "string") draft.discountCodeInput = stored.discountCodeInput;
  if (Array.isArray(stored.appliedDiscountCodes))
    draft.appliedDiscountCodes = stored.appliedDiscountCodes.filter((code) => typeof code === "string");
  if (isManualDiscountType(stored.manualDiscountType)) draft.manualDiscountType = stored.manualDiscountType;
  if (typeof stored.manualDiscountValue === "number") draft.manualDiscountValue = stored.manualDiscountValue;
  if (Array.isArray(stored.adjustments)) draft.adjustments = stored.adjustments.filter(isAdjustment);
  if (isCalendarDay(stored.depositDueDate)) draft.depositDueDate = stored.depositDueDate;
  if (isRecord(stored.shipping)) draft.shipping = readShipping(stored.shipping);
  if (isRecord(stored.unanswered)) draft.unanswered = readUnanswered(stored.unanswered);
  return draft;
}

export interface TextStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

/** Whether an unfinished sale is stored. True for an unreadable one, so that it is not replaced without asking. */
export async function hasSavedSaleDraft(storage: TextStorage, businessId: Id): Promise<boolean> {
  try {
    const text = await storage.getItem(saleDraftKeyFor(businessId));
    return Boolean(text) && isMeaningfulSaleDraft(JSON.parse(text ?? ""));
  } catch {
    return true;
  }
}

/**
 * Runs the saves and removals of a draft one after another, in the order of the calls. After `clear`, saves with an
 * older revision do nothing, even if they were already queued, so that a recorded sale is not restored as a draft.
 */
export function createSaleDraftPersistence(storage: TextStorage) {
  const revisions = new Map<string, number>();
  const lastOperations = new Map<string, Promise<unknown>>();

  const revisionFor = (key: string) => revisions.get(key) ?? 0;

  function enqueue<T>(key: string, step: () => Promise<T>): Promise<T> {
    const operation = (lastOperations.get(key) ?? Promise.resolve()).then(step, step);
    lastOperations.set(key, operation);
    const drop = () => {
      if (lastOperations.get(key) === operation) lastOperations.delete(key);
    };
    operation.then(drop, drop);
    return operation;
  }

  return {
    revisionFor,

    /**
     * `revision` is the result of `revisionFor` when the sale was loaded or last changed. If `clear` was called since,
     * nothing is saved.
     */
    persist(key: string, draft: SaleDraft, revision: number): Promise<"stale" | "removed" | "stored"> {
      const text = JSON.stringify(draft);
      return enqueue(key, async () => {
        if (revisionFor(key) !== revision) return "stale";
        if (!isMeaningfulSaleDraft(draft)) {
          await storage.removeItem(key);
          return "removed";
        }
        await storage.setItem(key, text);
        return "stored";
      });
    },

    clear(key: string): Promise<void> {
      revisions.set(key, revisionFor(key) + 1);
      return enqueue(key, () => storage.removeItem(key));
    },
  };
}

/** Always use this instance: separate instances would not keep their saves and removals in order. */
export const saleDraftPersistence = createSaleDraftPersistence(AsyncStorage);
