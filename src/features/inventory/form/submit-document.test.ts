/*
 * Tests that stock documents, receipts and counts are recorded exactly once, even if replies are
 * lost or a count is given up on the way. Each test works on a form store or a mounted hook, talks
 * to a local service, and then compares the service's records with what the form or the stored
 * draft holds. The service is told in advance to lose or delay the reply to a certain path, so
 * `next` has to be called before the request it is meant for.
 */
import { act, waitFor } from "@testing-library/react";
import { useStore } from "zustand";
import { queryClient } from "@/core/query-client";
import { Toast } from "@/ui/toast";
import { catalogOf, type Variant } from "../../../../local-service/catalog/records";
import { inventoryDocumentsOf } from "../../../../local-service/inventory/documents";
import { findVariant, moveStock, quantityIn } from "../../../../local-service/inventory/stock";
import { stockDocumentsOf } from "../../../../local-service/inventory/stock-records";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { lineActions } from "../lines/line-changes";
import { useCreateInventoryDocument } from "../older/api";
import { useIssueStockCount, useIssueStockDocument, useStockDocumentPages } from "../stock/api";
import { discardStartedCount } from "../stock/count";
import { type InventoryDocumentDraft, parseInventoryDocumentDraft } from "./document-draft";
import { chooseBranch, createDocumentForm, newDocument } from "./document-form";
import { CountGivenUpError, submitStockDocument } from "./submit-document";
import { useCountStart } from "./use-count-start";
import { useCountStock } from "./use-count-stock";
import { useDocumentBranch } from "./use-document-branch";

let app: ReturnType<typeof startService>;
/**
 * Replaced for all tests in the file. `mockClear` before each test removes the recorded calls but
 * keeps the return value.
 */
const toast = jest.spyOn(Toast, "show").mockReturnValue("");

beforeEach(async () => {
  // The query client is shared by the whole module, so answers cached by one test would otherwise
  // reach the next one.
  queryClient.clear();
  toast.mockClear();
  app = startService();
  await app.signIn("owner");
});

const lineOf = (variantId: number, value: string) => ({
  variantId,
  productName: "قابلمه",
  variantTitle: "",
  value,
  unitPrice: "",
});

/** Creates a form like the screen's. `stored` collects the drafts that the app would store on the phone. */
function openForm(fields: Partial<InventoryDocumentDraft>) {
  // `fields` is spread last, so a test can override the branch and the description, for example
  // with a null branch.
  const form = createDocumentForm({ ...newDocument(), branchId: 1, description: "شکسته", ...fields });
  const stored: InventoryDocumentDraft[] = [];
  const writeNow = async (draft: InventoryDocumentDraft) => void stored.push(draft);
  const document = mountHook(useIssueStockDocument);
  const count = mountHook(useIssueStockCount);
  const save = async () => {
    const submission = {
      form,
      writeNow,
      issueDocument: document.current.mutateAsync,
      issueCount: count.current.mutateAsync,
    };
    // The failure leaves `act` as a value and is thrown again afterwards. Callers can therefore
    // use `rejects`, and React's updates are already applied when they look at the result.
    const [outcome] = await act(() => Promise.allSettled([submitStockDocument(submission)]));
    if (outcome.status === "rejected") throw outcome.reason;
    return outcome.value;
  };
  return { form, stored, writeNow, save };
}

/**
 * A function, because `app` is replaced before each test and the records have to be read again
 * after each step.
 */
const records = () => stockDocumentsOf(app.service.at("naroon"));

test("a document whose reply was lost is recorded once", async () => {
  const before = records().length;
  const { form, stored, save } = openForm({ documentType: "WASTE", items: [lineOf(70, "1")] });
  app.service.next("/v0/stock/documents", { lost: true });
  await expect(save()).rejects.toThrow();
  // The draft was written with its ids and date although the save failed. The retry depends on
  // them, because the same id is what lets the service recognize the document.
  expect(stored[0]).toMatchObject({ stockIds: form.getState().stockIds, docDate: expect.any(String) });

  const { document } = await save();
  expect(records()).toHaveLength(before + 1);
  expect(document.id).toBe(stored[0].stockIds?.document);

  // The id now belongs to a recorded document with quantity 1. Sending quantity 2 under it is a
  // conflict, not a retry.
  form.setState({ items: [lineOf(70, "2")] });
  await expect(save()).rejects.toMatchObject({ code: "STOCK_DOCUMENT_CONFLICT" });
});

test("a receipt that is changed after a lost reply is the same one", async () => {
  const receipts = () => inventoryDocumentsOf(app.service.at("naroon"));
  const before = receipts().length;
  const { mutateAsync: save } = mountHook(useCreateInventoryDocument).current;
  const receiptOf = (value: number) => ({
    type: "GOODS_RECEIPT" as const,
    branchId: 1,
    supplierPartyId: "csupplier0001",
    items: [{ variantId: 70, value }],
  });
  app.service.next("/v0/documents", { lost: true });
  await act(() => expect(save(receiptOf(3))).rejects.toThrow());
  expect(app.calls()).toContain("GET /v0/documents/page?type=GOODS_RECEIPT&limit=50&offset=0");
  // The second save has to arrive as a PATCH of the receipt that the first one created. Its reply
  // is lost too, but the check below finds the value 4 stored.
  app.service.next(`/v0/documents/${receipts()[0].id}`, { method: "PATCH", lost: true });
  await act(() => expect(save(receiptOf(4))).rejects.toThrow());
  expect(receipts()[0].items).toMatchObject([{ value: 4 }]);
  // Returns to the quantity of the first attempt. It must still be written, because the receipt
  // holds 4 by now.
  await act(() => save(receiptOf(3)));
  expect(receipts()).toHaveLength(before + 1);
  expect(receipts()[0].items).toMatchObject([{ value: 3 }]);
  // After a successful save, the next receipt is a new one, even if it equals an earlier attempt.
  await act(() => save(receiptOf(4)));
  expect(receipts()).toHaveLength(before + 2);
});

test("a shop with one branch need not choose it", async () => {
  // Removes every branch from index 1 on, so that just one is left.
  catalogOf(app.service.at("naroon")).branches.splice(1);
  const { form } = openForm({ branchId: null });
  mountHook(() => useDocumentBranch(form, true, null));
  await waitFor(() => expect(form.getState().branchId).toBe(1));
});

test("an incomplete document leaves no ids behind", async () => {
  const { form, stored, save } = openForm({ documentType: "WASTE", items: [lineOf(70, "")] });
  await expect(save()).rejects.toThrow("«قابلمه»");
  // The missing quantity is found before ids are made, a draft is written or a toast is shown, so
  // the failed attempt leaves nothing for a later save to pick up.
  expect([form.getState().stockIds, stored, toast.mock.calls]).toEqual([null, [], []]);
});

test("a count begins with its first product, and takes the stock of that moment", async () => {
  const { form, writeNow, save } = openForm({ documentType: "COUNT", items: [] });
  const start = mountHook(() => useCountStart(form, { branchId: 1, writeNow }));
  // Adding the first line is what starts the count; `settled` then waits until the start is
  // finished.
  await act(async () => form.setState({ items: [lineOf(70, "20")] }));
  await act(() => start.current.settled());
  const id = form.getState().stockIds?.document;
  expect(records()[0]).toMatchObject({ id, status: "COUNTING" });
  // The form takes the service's snapshot time, not the phone's clock.
  expect(form.getState().countStartedAt).toBe(records()[0].snapshotAt);

  // Replacing the lines after the start keeps the same count. A counted "0" is a real quantity and
  // must be recorded as such.
  form.setState({ items: [lineOf(80, "0")] });
  const { document } = await save();
  expect(document).toMatchObject({
    id,
    status: "ISSUED",
    lines: [{ variant: { id: 80 }, countedQuantity: "0" }],
  });
  const again = await save();
  expect(again.message).toBe("این انبارگردانی پیش‌تر ثبت شده بود.");
  // Giving up a count that is already issued does not cancel it; the issued document comes back
  // instead.
  await act(() => expect(start.current.giveUp(id)).resolves.toMatchObject({ id, status: "ISSUED" }));
});

test("a shelf is counted while the shop sells, and no difference is recorded twice", async () => {
  const place = app.service.at("naroon");
  const stockOf = (id: number) => quantityIn(findVariant(place, id)?.variant as Variant, 1);
  const sell = (id: number) => moveStock(place, id, 1, -1);
  const [before, sku] = [stockOf(70), findVariant(place, 70)?.variant.sku];
  // The line of variant 80 is there to start the count. Variant 70 replaces it afterwards, so its
  // quantity is entered while the count is already running.
  const { form, writeNow, save } = openForm({ documentType: "COUNT", items: [lineOf(80, "0")] });
  const start = mountHook(() => useCountStart(form, { branchId: 1, writeNow }));
  const stock = mountHook(() => useCountStock(form));
  await act(() => start.current.settled());
  form.setState({ items: [{ ...lineOf(70, ""), sku }] });
  const line = lineActions((update) => form.setState(({ items }) => ({ items: update(items) })), 0, true);
  const write = async (value: string) => {
    await act(async () => line.onValueChange(70, value));
    // Waits until the stock belonging to the number just entered is known. Without this, the sale
    // that follows could fall before that stock is read.
    await act(() => expect(stock.current.isReady()).resolves.toBe(true));
  };
  sell(70);
  await write(String(before - 3));
  sell(70);
  // Enter the same quantity again after another sale: now one item is missing, not two.
  await write(String(before - 3));
  sell(70);
  const count = `/v0/stock/counts/${form.getState().stockIds?.document}`;
  app.service.next(count, { method: "PATCH" });
  app.service.next(count, { method: "PATCH", lost: true });
  await expect(save()).rejects.toThrow();
  // The save before this failed at a PATCH of the count, and this one fails at the issue. The
  // third save must complete the same count without applying the difference again.
  app.service.next(`${count}/issue`, { lost: true });
  await expect(save()).rejects.toThrow();
  await save();
  // With a stock of 10: one sale leaves 9, and entering 7 means two are missing. Another sale
  // leaves 8, and entering 7 again means one is missing. The last sale leaves 7, and issuing takes
  // off that one, which gives 6, or `before - 4`.
  expect(stockOf(70)).toBe(before - 4);
});

test("numbers of a draft that knows no stock for them are looked at again", async () => {
  // The line has a quantity but no stock that was noted with it, so the difference cannot be known
  // from the draft.
  const stored = { documentType: "COUNT", branchId: 1, items: [{ ...lineOf(70, "20"), sku: "TW-70" }] };
  const { form } = openForm(parseInventoryDocumentDraft(stored) ?? {});
  const stock = mountHook(() => useCountStock(form));
  // The first check refuses and names the product in a toast. The second accepts the same number
  // without an edit, so the user is stopped only once.
  await act(() => expect(stock.current.isReady()).resolves.toBe(false));
  expect(toast).toHaveBeenCalledWith(expect.objectContaining({ text2: expect.stringContaining("«قابلمه»") }));
  await act(() => expect(stock.current.isReady()).resolves.toBe(true));
});

test("a count that was given up goes on under a new id, which the draft keeps", async () => {
  const { form, stored, save } = openForm({ documentType: "COUNT", items: [lineOf(70, "20")] });
  app.service.next("/v0/stock/counts", { lost: true });
  await expect(save()).rejects.toThrow();
  const first = form.getState().stockIds?.document ?? "";
  // Gives the count up on the service without going through the form, which therefore still holds
  // the old id. The result "discarded" also shows that the count was opened although its reply was
  // lost.
  await expect(discardStartedCount(first)).resolves.toBe("discarded");

  // If the form shows when the count started, the user has to agree to a new count.
  form.setState({ countStartedAt: new Date().toISOString() });
  await expect(save()).rejects.toThrow(CountGivenUpError);
  // Without a start time the save does not throw for the given-up count but opens another one
  // under a new id.
  form.setState({ countStartedAt: null });
  const { document } = await save();
  expect(document.id).not.toBe(first);
  expect(stored.at(-1)?.stockIds?.document).toBe(document.id);
  // An issued count can no longer be discarded, so it is kept.
  await expect(discardStartedCount(document.id)).resolves.toBe("kept");
});

test("a count follows its document to another branch, also while it is being opened", async () => {
  const { form, writeNow } = openForm({ documentType: "COUNT", items: [lineOf(70, "20")] });
  // Delays the reply so that the branch can change while the request to open the count is still
  // running.
  app.service.next("/v0/stock/counts", { slow: 30 });
  // Mounted before the change, so that the last check can show that an open list of cancelled
  // documents is updated without a reload by the test.
  const givenUp = mountHook(() => useStockDocumentPages({ statuses: ["CANCELLED"] }));
  const start = mountHook(() =>
    useCountStart(form, { branchId: useStore(form, ({ branchId }) => branchId), writeNow }),
  );
  // Waits for the request to be sent, not answered. Changing the branch earlier would not test a
  // count that is being opened.
  await waitFor(() => expect(app.calls()).toContain("POST /v0/stock/counts"));
  await act(() => start.current.giveUp(chooseBranch(form, 2, true)));
  await act(() => start.current.settled());
  // The newest record comes first: the count in branch 2 under the form's current id, then the
  // cancelled one in branch 1.
  expect(records().slice(0, 2)).toMatchObject([
    { id: form.getState().stockIds?.document, status: "COUNTING", branchId: 2 },
    { status: "CANCELLED", branchId: 1 },
  ]);
  await waitFor(() => expect(givenUp.current.data?.pages[0].rows[0]).toMatchObject({ id: records()[1].id }));
});
