import { create } from "zustand";
import { EMPTY_INSTALLMENT_SELECTION, type InstallmentSelection } from "@/domain/orders/installment";
import { exchangeSlot, forgetSaleCommandKey, saleSlot } from "@/features/orders/command-keys";
import { isMeaningfulSaleDraft } from "./draft";
import {
  type CartLine,
  type CompletedSale,
  EMPTY_DISCOUNT,
  EMPTY_SALE,
  type Sale,
  type SaleAdjustmentRow,
  type SaleDraft,
  type SaleExchange,
  type SalePayment,
  type SaleShipping,
} from "./sale";

type Update<T> = T | ((current: T) => T);

export interface SellFlowFields extends Sale, Pick<SaleDraft, "branchId" | "branchBefore"> {
  /** Id of the card-terminal checkout in progress for this sale, or null. Until it ends, the sale must not change. */
  terminalWorkflowId: string | null;
  draftBusinessId: string | null;
  draftReady: boolean;
}

export type RemovedLine = {
  item: CartLine;
  index: number;
  /**
   * The sale as it was before its last line was removed, because that also clears the customer, payments etc. Null if
   * other lines are left, or during an exchange.
   */
  emptied: SellFlowFields | null;
};

export interface SellFlowState extends SellFlowFields {
  freezeForTerminal(workflowId: string | null): void;
  setItems(items: Update<CartLine[]>): void;
  addItem(line: CartLine): void;
  setQuantity(variantId: number, quantity: number): void;
  setUnitPrice(variantId: number, price: number): void;
  removeItem(variantId: number): RemovedLine | null;
  restoreItem(removed: RemovedLine): void;
  setBranchId(branchId: number): void;
  setCustomerId(customerId: number | null): void;
  setDescription(description: string): void;
  setOrderChannel(orderChannel: Sale["orderChannel"]): void;
  setShipping(shipping: Update<SaleShipping>): void;
  setShippingField<F extends keyof SaleShipping>(field: F, value: SaleShipping[F]): void;
  setSelectedAddressId(addressId: string): void;
  addPayment(payment: SalePayment): void;
  removePayment(index: number): void;
  setPayments(payments: SalePayment[]): void;
  setDepositDueDate(day: string | null): void;
  setInstallmentEnabled(enabled: boolean): void;
  updateInstallment(changes: Partial<InstallmentSelection>): void;
  setDiscountCodeInput(text: string): void;
  setAppliedDiscountCodes(codes: string[]): void;
  setManualDiscount(type: Sale["manualDiscountType"], value: number): void;
  clearDiscount(): void;
  addAdjustment(row: SaleAdjustmentRow): void;
  setAdjustmentValue(key: string, value: number): void;
  removeAdjustment(key: string): void;
  startExchange(exchange: SaleExchange, businessId: string | null): boolean;
  cancelExchange(): void;
  completeSale(sale: CompletedSale): void;
  beginDraftHydration(businessId: string | null): boolean;
  finishDraftHydration(businessId: string | null, draft: Partial<SaleDraft>): boolean;
  toDraft(): SaleDraft;
  reset(): void;
}

const updated = <T>(current: T, update: Update<T>) =>
  typeof update === "function" ? (update as (current: T) => T)(current) : update;

const withLine = (items: CartLine[], variantId: number, change: (line: CartLine) => Partial<CartLine>) =>
  items.map((line) => (line.variantId === variantId ? { ...line, ...change(line) } : line));

/**
 * Changes the quantity of a line. Rounds it to the three decimals of weighed products, because 2.3 - 1 would otherwise
 * be 1.2999999999999998.
 */
const withQuantity = (items: CartLine[], variantId: number, change: (quantity: number) => number) =>
  withLine(items, variantId, ({ quantity }) => ({ quantity: Number(change(quantity).toFixed(3)) }));

/** The sale in progress. There is only one at a time. */
export const useSellFlowStore = create<SellFlowState>()((set, get) => {
  const isFrozen = () => get().terminalWorkflowId !== null;
  /** Changes the sale. No-op during a card-terminal checkout. */
  const change = (changes: (sale: SellFlowState) => Partial<SellFlowFields>) => {
    if (!isFrozen()) set(changes);
  };
  /**
   * Returns an empty sale to follow this one. An exchange uses the branch that sold the returned items, so the previous
   * branch is restored after it.
   */
  const emptySaleAfter = ({ branchBefore, branchId }: SellFlowFields) => ({
    ...EMPTY_SALE,
    branchId: branchBefore ?? branchId,
    branchBefore: null,
  });

  return {
    ...EMPTY_SALE,
    terminalWorkflowId: null,
    draftBusinessId: null,
    draftReady: false,
    branchId: 0,
    branchBefore: null,

    freezeForTerminal: (terminalWorkflowId) => set({ terminalWorkflowId }),

    setItems: (items) => change((sale) => ({ items: updated(sale.items, items) })),
    addItem: (line) =>
      change(({ items, unanswered }) => ({
        items: items.some(({ variantId }) => variantId === line.variantId)
          ? withQuantity(items, line.variantId, (quantity) => quantity + 1)
          : [...items, line],
        unanswered:
          unanswered && items.length === 0 ? { ...unanswered, beforeRefill: unanswered.carts } : unanswered,
      })),
    setQuantity: (variantId, quantity) =>
      change(({ items }) => ({ items: withQuantity(items, variantId, () => (quantity > 0 ? quantity : 1)) })),
    setUnitPrice: (variantId, price) =>
      change(({ items }) => ({
        items: withLine(items, variantId, () => ({ unitPrice: Math.max(0, price), priceEdited: true })),
      })),
    removeItem: (variantId) => {
      const before = get();
      const index = before.items.findIndex((line) => line.variantId === variantId);
      if (index < 0 || isFrozen()) return null;
      const items = before.items.filter((line) => line.variantId !== variantId);
      const { exchange, unanswered, lastSale } = before;
      // An empty cart means that the customer has left. Clear the whole sale, or their payments would count for the
      // next customer.
      const emptied = items.length === 0 && exchange === null ? before : null;
      set(emptied ? { ...emptySaleAfter(emptied), unanswered, lastSale } : { items });
      return { item: before.items[index], index, emptied };
    },
    restoreItem: ({ item: line, index, emptied }) =>
      change((sale) => {
        const { items, exchange, unanswered } = sale;
        // If a customer, payments etc. were cleared with the line, the user restores it to get those back, not to add
        // more pieces. So if the product was added again meanwhile, do not add up the quantities.
        const restoresDetails = emptied !== null && holdsMoreThanGoods(emptied);
        const together = (quantity: number) =>
          restoresDetails ? Math.max(quantity, line.quantity) : quantity + line.quantity;
        // If the variant was added again meanwhile, change its line, because a cart has only one line per variant.
        const restored = items.some(({ variantId }) => variantId === line.variantId)
          ? withQuantity(items, line.variantId, together)
          : [...items.slice(0, index), line, ...items.slice(index)];
        // A customer or payments entered since then belong to another sale, and must not be overwritten.
        const isFree = exchange === null && !holdsMoreThanGoods(sale);
        return { ...(isFree && emptied), items: restored, unanswered };
      }),

    setBranchId: (branchId) =>
      change((sale) =>
        sale.branchId === branchId
          ? sale
          : { branchId, branchBefore: null, exchange: null, items: [], payments: [], ...EMPTY_DISCOUNT },
      ),
    setCustomerId: (customerId) =>
      change((sale) => {
        if (sale.customerId === customerId) return sale;
        const { depositDueDate, installment } = sale;
        const payments = sale.payments.filter(({ fromCredit }) => !fromCredit);
        return {
          customerId,
          payments,
          // A deposit needs a customer and a payment. If either is missing, the previous customer's due date must go.
          depositDueDate: customerId === null || payments.length === 0 ? null : depositDueDate,
          installment: installment && { ...installment, guarantees: {} },
        };
      }),
    setDescription: (description) => change(() => ({ description })),
    setOrderChannel: (orderChannel) => change(() => ({ orderChannel })),
    setShipping: (shipping) => change((sale) => ({ shipping: updated(sale.shipping, shipping) })),
    setShippingField: (field, value) =>
      change(({ shipping }) => ({ shipping: { ...shipping, [field]: value } })),
    setSelectedAddressId: (selectedAddressId) => change(() => ({ selectedAddressId })),

    addPayment: (payment) => change(({ payments }) => ({ payments: [...payments, payment] })),
    removePayment: (index) =>
      change(({ payments }) => ({ payments: payments.filter((_, position) => position !== index) })),
    setPayments: (payments) => change(() => ({ payments })),
    setDepositDueDate: (depositDueDate) => change(() => ({ depositDueDate })),
    setInstallmentEnabled: (enabled) =>
      change(() => ({ installment: enabled ? { ...EMPTY_INSTALLMENT_SELECTION, guarantees: {} } : null })),
    updateInstallment: (changes) =>
      change(({ installment }) => ({ installment: installment && { ...installment, ...changes } })),

    setDiscountCodeInput: (discountCodeInput) => change(() => ({ discountCodeInput })),
    setAppliedDiscountCodes: (appliedDiscountCodes) => change(() => ({ appliedDiscountCodes })),
    setManualDiscount: (manualDiscountType, manualDiscountValue) =>
      change(() => ({ manualDiscountType, manualDiscountValue })),
    clearDiscount: () => change(() => EMPTY_DISCOUNT),

    addAdjustment: (row) => change(({ adjustments }) => ({ adjustments: [...adjustments, row] })),
    setAdjustmentValue: (key, value) =>
      change(({ adjustments }) => ({
        adjustments: adjustments.map((row) =>
          row.key === key ? { ...row, value: Number.isFinite(value) ? Math.max(0, value) : 0 } : row,
        ),
      })),
    removeAdjustment: (key) =>
      change(({ adjustments }) => ({ adjustments: adjustments.filter((row) => row.key !== key) })),

    startExchange: (exchange, businessId) => {
      if (isFrozen()) return false;
      forgetSaleCommandKey(saleSlot(businessId));
      forgetSaleCommandKey(exchangeSlot(businessId));
      const { branchId, customerId } = exchange;
      set((sale) => ({
        ...EMPTY_SALE,
        draftBusinessId: businessId,
        draftReady: true,
        branchId,
        branchBefore: sale.branchBefore ?? sale.branchId,
        customerId,
        exchange,
      }));
      return true;
    },
    cancelExchange: () => {
      forgetSaleCommandKey(exchangeSlot(get().draftBusinessId));
      change((sale) => (sale.items.length > 0 ? { exchange: null } : emptySaleAfter(sale)));
    },
    completeSale: (lastSale) => {
      // The key may be that of a submission without a reply, after which the customer paid by card terminal instead.
      // The next sale must not reuse it.
      forgetSaleCommandKey(saleSlot(get().draftBusinessId));
      set((sale) => ({ ...emptySaleAfter(sale), terminalWorkflowId: null, lastSale }));
    },

    beginDraftHydration: (businessId) => {
      const { draftBusinessId, draftReady } = get();
      if (draftBusinessId === businessId && draftReady) return false;
      forgetSaleCommandKey(saleSlot(businessId));
      set({ ...EMPTY_SALE, draftBusinessId: businessId, draftReady: false, branchId: 0, branchBefore: null });
      return true;
    },
    finishDraftHydration: (businessId, draft) => {
      const { draftBusinessId, draftReady } = get();
      if (draftBusinessId !== businessId || draftReady) return false;
      const items = (draft.items ?? []).map((line) => ({ ...line, priceEdited: line.priceEdited ?? true }));
      set({ ...EMPTY_SALE, branchId: 0, ...draft, items, draftReady: true });
      return true;
    },
    toDraft: () => {
      const now = get();
      // Do not save the items of an exchange. Drafts do not include the returned items, so the new items would be
      // restored as a sale at full price.
      const sale = now.exchange ? { ...EMPTY_SALE, branchId: now.branchId } : now;
      return {
        branchId: sale.branchId,
        branchBefore: now.branchBefore,
        customerId: sale.customerId,
        description: sale.description,
        orderChannel: sale.orderChannel,
        items: sale.items,
        payments: sale.payments,
        discountCodeInput: sale.discountCodeInput,
        appliedDiscountCodes: sale.appliedDiscountCodes,
        manualDiscountType: sale.manualDiscountType,
        manualDiscountValue: sale.manualDiscountValue,
        adjustments: sale.adjustments,
        shipping: sale.shipping,
        depositDueDate: sale.depositDueDate,
        unanswered: sale.unanswered,
      };
    },
    reset: () => {
      if (isFrozen()) return;
      // Keep the key of an exchange. If that exchange got no reply, the next one first checks whether it was recorded.
      forgetSaleCommandKey(saleSlot(get().draftBusinessId));
      set(emptySaleAfter);
    },
  };
});

/** Whether the sale has a customer, payments, a discount or other details besides its items. */
export const holdsMoreThanGoods = (sale: SellFlowFields): boolean =>
  isMeaningfulSaleDraft({ ...sale, items: [], unanswered: null });

/** Whether the sale in the store holds anything that the user would miss. */
export const selectIsOrderDirty = (sale: SellFlowFields): boolean => isMeaningfulSaleDraft(sale);
