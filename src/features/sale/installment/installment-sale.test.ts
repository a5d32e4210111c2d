/*
 * Runs the installment hook against the local sample service and the real sell-flow store, from
 * choosing terms to the finished request. Each test starts a sale with `sell`, changes it through
 * store actions, and reads the hook's latest result from `step.current`. Results that need an
 * answer from the service are awaited, while those that must hold at once are checked without
 * waiting.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { MAIN_SHOP } from "../../../../local-service/sample/people";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { posProductToCartItem } from "../sale-product";
import { useSellFlowStore } from "../store";
import { useInstallmentSale } from "./use-installment-sale";

const TERMS = "/v0/installments/terms/eligibility";
/**
 * The price of one unit in every test. Two units cost 2,000,000 and fit only the first terms; four
 * cost 4,000,000 and fit both.
 */
const PRICE = 1_000_000;

let app: ReturnType<typeof startService>;
const sale = () => useSellFlowStore.getState();

// The store and the query cache outlive a single test, so both are reset. The `true` replaces the
// whole state instead of merging into what the last test left behind.
beforeEach(async () => {
  localStorage.clear();
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
  useSellFlowStore.setState(useSellFlowStore.getInitialState(), true);
});

/**
 * Starts an installment sale. The sample shop has installment terms for sales of at least 500,000, and a second set,
 * which requires a cheque, for sales of at least 3,000,000.
 */
async function sell(quantity: number) {
  const [product] = await fetchPOSProducts({ branchId: 1 });
  sale().beginDraftHydration(MAIN_SHOP);
  sale().finishDraftHydration(MAIN_SHOP, { branchId: 1, customerId: 2 });
  sale().setItems([{ ...posProductToCartItem(product, "TMN", null), quantity }]);
  sale().setInstallmentEnabled(true);
  // The total and the paid amount are computed from the store on each render, so a payment or a
  // new quantity reaches the hook as it would on the screen.
  return mountHook(() => {
    const { items, payments } = useSellFlowStore();
    return useInstallmentSale({
      frozen: false,
      pricingReady: true,
      total: items[0].quantity * PRICE,
      paid: payments.reduce((sum, { amount }) => sum + amount, 0),
      unitPriceOf: () => PRICE,
    });
  });
}
const pay = (amount: number) =>
  act(() => sale().addPayment({ paymentMethodId: 1, paymentMethodLabel: "", amount }));

test("the only terms that fit are taken, and the sale waits for its down payment", async () => {
  const step = await sell(2);
  await waitFor(() => expect(step.current.selectedRow?.terms.id).toBe(1));
  expect(step.current).toMatchObject({ count: 3, shortfall: 500_000, minDownPayment: 500_000 });
  expect(step.current.problem).toMatch("پیش‌پرداخت");

  // Until the service has evaluated the sale with this payment, the previous evaluation stays on the screen, but the
  // sale cannot be submitted.
  app.service.next(TERMS, { slow: 30 });
  pay(500_000);
  expect(step.current.selectedRow).not.toBeNull();
  // Checked without waiting, while the delayed answer is still outstanding. This proves that the
  // old evaluation can't be submitted with the new payment.
  expect(step.current).toMatchObject({ problem: "در حال بررسی شرایط اقساط", request: null, preview: null });
  await waitFor(() => expect(step.current.problem).toBeNull());
  expect(step.current.request).toEqual({ termsId: 1, installmentCount: 3, guarantees: [] });
  // The 2,000,000 sale less 500,000 paid leaves 1,500,000, which is also the installment total, so
  // these terms add no profit.
  expect(step.current.preview).toMatchObject({ downPayment: 500_000, totalAmount: 1_500_000 });
});

test("with two that fit the user chooses, and gives the guarantee that they ask for", async () => {
  const step = await sell(4);
  await waitFor(() => expect(step.current.rows).toHaveLength(2));
  expect(step.current.selection?.termsId).toBeNull();
  act(() => sale().updateInstallment({ termsId: 2 }));
  pay(1_000_000);
  await waitFor(() => expect(step.current.problem).toMatch("شناسهٔ صیاد"));
  // Persian digits and dashes are accepted as typed, and the request carries 16 plain digits. The
  // problem must clear at once, without another answer from the service.
  act(() => sale().updateInstallment({ guarantees: { CHEQUE: { sayadId: "۱۲۳۴-۵۶۷۸-۱۲۳۴-۵۶۷۸" } } }));
  expect(step.current.problem).toBeNull();
  expect(step.current.request?.guarantees).toEqual([{ type: "CHEQUE", sayadId: "1234567812345678" }]);
});

test("terms that are no longer offered are dropped", async () => {
  const step = await sell(4);
  // Neither offered set has the id 9. As two sets fit, none is chosen in its place, and the count
  // goes along with the dropped terms.
  act(() => sale().updateInstallment({ termsId: 9, count: 12 }));
  await waitFor(() => expect(step.current.selection).toMatchObject({ termsId: null, count: null }));
});
