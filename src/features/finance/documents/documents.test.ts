/*
 * Follows finance documents from filters to rows and totals, and then through the hooks that
 * record, pay and reverse them. The first tests call pure functions with hand-made records. The
 * later ones mount hooks against a service that is started anew for each test, and make it lose or
 * refuse single replies to see what a retry does. Hooks mounted side by side see each other's
 * changes, so a list or a document shows what a mutation in another hook really recorded.
 */
import { useQuery } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import type {
  ExpenseDocument,
  TreasuryTransfer,
  TreasuryVoucher,
} from "@/domain/accounting/document-records";
import { lowStockKeys } from "@/features/inventory/query-keys";
import { booksOf } from "../../../../local-service/finance/records";
import { InApp, mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { requestFormMagic } from "../form-magic/request";
import { useDocumentList, useExpense, usePayExpense, useReverseVoucher, useVoucher } from "./api";
import { documentListQuery } from "./document-list-query";
import { expenseRow, matchesDocumentSearch, transferRow, voucherRow } from "./document-row";
import { documentSummary, documentSummaryCaption, documentSummaryLabel } from "./document-summary";
import { useFoundDocuments } from "./list/use-found-documents";
import { useRecordExpense, useRecordPurchase } from "./record-mutations";

let app: ReturnType<typeof startService>;

/**
 * Access is loaded for the business that the store holds after signing in, so the order of the two
 * steps matters.
 */
const signIn = async (user: Parameters<typeof app.signIn>[0]) => {
  await app.signIn(user);
  await useAccessStore.getState().refresh(useBusinessStore.getState().currentBusinessId ?? "");
};

beforeEach(async () => {
  // The query client is shared by the whole module, so data cached by one test would otherwise
  // show up in the next.
  queryClient.clear();
  app = startService();
  await signIn("owner");
});

/**
 * Every case starts with all of these set, which shows what each type drops. The spaces around `q`
 * must be trimmed, and the empty `to` must not be sent.
 */
const FILTERS = { status: "", accountId: "box", partyId: "p1", q: " ۱۲ ", from: "2026-03-21", to: "" };

test.each([
  [
    { type: "RECEIPT", status: "unallocated" },
    { direction: "RECEIPT", view: "unallocated", financialAccountId: "box", partyId: "p1", q: "۱۲" },
  ],
  [
    { type: "EXPENSE", status: "DRAFT" },
    { status: "DRAFT", partyId: "p1", q: "۱۲" },
  ],
  [{ type: "TRANSFER", status: "unpaid" }, { accountId: "box" }],
])("the list for %j asks for %j", (chosen, filters) => {
  // `from` is expected for every type, so it is added here and not repeated in each case.
  expect(documentListQuery({ ...FILTERS, ...chosen })).toEqual({
    type: chosen.type,
    filters: { ...filters, from: "2026-03-21" },
  });
});

/**
 * A partial record that the tests below spread and extend, also into an expense and a transfer.
 * The repeated cash line checks that a method is named once.
 */
const voucher = {
  id: "1",
  model: "PAYMENT",
  number: 12,
  direction: "RECEIPT",
  directionLabel: "دریافت",
  status: "POSTED",
  effectiveDate: "2026-03-21",
  total: "500",
  unallocated: "100",
  party: null,
  description: "بابت سفارش",
  lines: [{ methodLabel: "نقد" }, { methodLabel: "چک" }, { methodLabel: "نقد" }],
} as TreasuryVoucher;

test("rows say what they are", () => {
  // Without a party the description becomes the title, so the meta line holds only the date.
  expect(voucherRow(voucher)).toMatchObject({
    title: "بابت سفارش",
    subtitle: "شمارهٔ ۱۲ · نقد، چک",
    meta: "۱۴۰۵/۰۱/۰۱",
    flow: "in",
  });
  const party = { id: "p", displayName: "نگار" };
  // The caption means that the money is left for the party's next invoice, so it is not shown without a party.
  expect([voucherRow({ ...voucher, party }), voucherRow(voucher)].map(({ caption }) => caption)).toEqual([
    "تخصیص‌نیافته",
    undefined,
  ]);
  // With a party, its name takes the title and the description moves behind the date.
  expect(voucherRow({ ...voucher, party, status: "DRAFT" })).toMatchObject({
    title: "نگار",
    meta: "۱۴۰۵/۰۱/۰۱ · بابت سفارش",
  });
  // A counter role also ranks above the description when there is no party.
  expect(voucherRow({ ...voucher, counterRole: "OWNER_CAPITAL" }).title).toBe("آوردهٔ مالک");

  // Of 500, 300 is paid and 200 remains, which makes the caption say that it is partly paid.
  const expense = {
    ...voucher,
    kind: "EXPENSE",
    accountsSummary: "اجاره",
    isCredit: true,
    remaining: "200",
    paidAmount: "300",
  } as unknown as ExpenseDocument;
  expect(expenseRow(expense)).toMatchObject({
    subtitle: "شمارهٔ ۱۲ · اجاره · نسیه",
    flow: "out",
    caption: "پرداخت جزئی",
  });
  // The bank's name is typed with the Arabic letters kaf and yeh, while the search below uses the
  // Persian ones. Both must count as the same name.
  const transfer = {
    ...voucher,
    fromAccount: { name: "صندوق" },
    toAccount: { name: "بانك ملي" },
    feeAmount: "5",
    amount: "70",
  } as unknown as TreasuryTransfer;
  const row = transferRow(transfer);
  expect(row).toMatchObject({ title: "صندوق ← بانك ملي", subtitle: "شمارهٔ ۱۲ · با کارمزد" });
  // The digits match although the number is stored as 12, and a blank query matches the row. The
  // last text is visible in the subtitle but is not part of `searchText`.
  expect(["۱۲", "بانک ملی", " ", "کارمزد"].map((text) => matchesDocumentSearch(row, text))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test("reversed documents do not add up", () => {
  const row = voucherRow(voucher);
  // Two rows of 500 make 1000, and the reversed third counts only in `loaded` and `reversed`. The
  // total of 95 exceeds the 3 loaded rows, so it becomes `count`.
  const summary = documentSummary([row, row, { ...row, status: "REVERSED" }], 95);
  expect(summary).toEqual({ loaded: 3, count: 95, amount: 1000, reversed: 1 });
  expect(documentSummaryLabel("RECEIPT", summary)).toBe("جمع ۳ از ۹۵ دریافت");
  expect(documentSummaryCaption(summary)).toBe(
    "جمع ردیف‌های بارشده؛ برای بقیه پایین بروید · ۱ سند برگشت‌خورده در جمع نیست",
  );
  const expense = { ...row, type: "EXPENSE", amount: "1200.5", flow: "out" } as const;
  const income = { ...expense, flow: "in" } as const;
  // 1200.5 − 1200.5 + 1200.5 leaves 1200.5. Without the sign for income, the sum would be 3601.5.
  expect(documentSummary([expense, income, expense]).amount).toBe(1200.5);
  expect(documentSummary([income]).amount).toBe(-1200.5);
});

test("a document that is recorded between two pages does not repeat the last row", async () => {
  // These are the service's own arrays, so a change to them shows in its next reply.
  const { transfers } = booksOf(app.service.at("naroon"));
  const [transfer] = transfers;
  // The copies differ only in their ids, and there are enough of them to need a second page after
  // the first 30 rows.
  transfers.push(...Array.from({ length: 40 }, (_, index) => ({ ...transfer, id: `copy-${index}` })));
  const found = mountHook(() => useFoundDocuments({ type: "TRANSFER", filters: {} }, ""));
  await waitFor(() => expect(found.current.rows).toHaveLength(30));
  // The new transfer pushes every other one down by one place, so the row at index 29 moves to
  // index 30, where the second page starts.
  transfers.unshift({ ...transfer, id: "new" });
  await act(() => found.current.list.fetchNextPage());
  for (const rows of [found.current.rows, found.current.list.rows])
    expect(rows).toHaveLength(new Set(rows.map(({ id }) => id)).size);
});

test("a search through the pages of transfers does not cancel a refresh", async () => {
  const { transfers } = booksOf(app.service.at("naroon"));
  const [transfer] = transfers;
  transfers.push(...Array.from({ length: 40 }, (_, index) => ({ ...transfer, id: `copy-${index}` })));
  // The service does not search transfers, so the hook has to look through the loaded rows and
  // fetch further pages by itself.
  const search = (q: string) => useFoundDocuments({ type: "TRANSFER", filters: {} }, q);
  const { result, rerender } = renderHook(search, { wrapper: InApp, initialProps: "" });
  await waitFor(() => expect(result.current.rows).toHaveLength(30));
  // The first page is already loaded with the old amounts, so only a refresh can bring 777 into
  // it.
  for (const one of transfers) one.amount = 777;
  // The refresh is deliberately not awaited: it must still be running when the search below starts
  // to fetch pages.
  act(() => void queryClient.invalidateQueries());
  rerender("نیست");
  // No transfer contains this text, so the search goes on until there is no next page.
  await waitFor(() => expect(result.current.list).toMatchObject({ isPending: false, hasNextPage: false }));
  // Had the search cancelled the refresh, rows of the first page would still show their old
  // amounts.
  expect(result.current.list.rows.filter(({ amount }) => amount !== 777)).toEqual([]);
});

test("an expense whose reply was lost is recorded once, and a large one waits for a manager", async () => {
  const record = mountHook(useRecordExpense);
  const list = mountHook(() => useDocumentList({ type: "EXPENSE", filters: {} }, { pageSize: 5 }));
  await waitFor(() => expect(list.current.isSuccess).toBe(true));
  // The service starts with expenses of its own, so the counts below are relative to this one.
  const { total } = list.current;
  const input = { kind: "EXPENSE" as const, accountId: "gl-6101", amount: 900, paidFromAccountId: "cashbox" };
  // With `lost`, the service records the expense but the caller gets an error. The retry below
  // passes an equal copy, so it must be recognised by its contents and not by object identity.
  app.service.next("/v0/expenses/record", { lost: true });
  await act(() => expect(record.current.mutateAsync(input)).rejects.toThrow());
  const result = await act(() => record.current.mutateAsync({ ...input }));
  expect(result).toMatchObject({ status: "posted", duplicate: true });
  await waitFor(() => expect(list.current.total).toBe(total + 1));
  expect(list.current.rows[0]).toMatchObject({ amount: 900, status: "POSTED" });
  // After a success the same input means a new document, which brings the count to two more than
  // at the start.
  const again = await act(() => record.current.mutateAsync(input));
  expect(again).toMatchObject({ duplicate: false });

  // If the document is changed after a lost response, the next attempt only reports that the old version was recorded.
  app.service.next("/v0/expenses/record", { lost: true });
  await act(() => expect(record.current.mutateAsync(input)).rejects.toThrow());
  const changed = { ...input, amount: 800 };
  await act(() => expect(record.current.mutateAsync(changed)).rejects.toThrow("سند قبلی ثبت شده است"));
  // The lost request made the third document. The changed one was not recorded yet and is the
  // fourth, after the next call.
  await waitFor(() => expect(list.current.total).toBe(total + 3));
  await act(() => record.current.mutateAsync(changed));
  await waitFor(() => expect(list.current.total).toBe(total + 4));

  // Two different documents got no response. The next attempt only reports that one of them was recorded, not which.
  app.service.next("/v0/expenses/record", { refuse: { status: 503 } });
  await act(() => expect(record.current.mutateAsync(input)).rejects.toThrow());
  app.service.next("/v0/expenses/record", { lost: true });
  await act(() => expect(record.current.mutateAsync(changed)).rejects.toThrow());
  await act(() => expect(record.current.mutateAsync(input)).rejects.toThrow("سند قبلی ثبت شده است"));
  await act(() => record.current.mutateAsync(input));
  // The 503 recorded nothing. The lost request made the fifth document and the final retry the
  // sixth.
  await waitFor(() => expect(list.current.total).toBe(total + 6));

  // If the service rejects a known key with different contents, the user gets the same message.
  app.service.next("/v0/expenses/record", { lost: true });
  await act(() => expect(record.current.mutateAsync(input)).rejects.toThrow());
  app.service.next("/v0/expenses/record", { refuse: { status: 409, code: "IDEMPOTENCY_CONFLICT" } });
  await act(() => expect(record.current.mutateAsync(changed)).rejects.toThrow("سند قبلی ثبت شده است"));
  await act(() => record.current.mutateAsync(changed));
  // The lost request made the seventh document. The conflict recorded nothing, and the attempt
  // after it made the eighth.
  await waitFor(() => expect(list.current.total).toBe(total + 8));

  // With pages of 5, reading to the end shows that the refetches left no row missing or doubled.
  while (list.current.hasNextPage) await act(() => list.current.fetchNextPage());
  expect(list.current.rows).toHaveLength(list.current.total);

  const manager = app.service.shop.memberships.find(({ roleKey }) => roleKey === "manager");
  // The permission must be revoked before signing in, because `signIn` is what loads the user's
  // access.
  Object.assign(manager ?? {}, { revokedPermissions: ["finance.approve"] });
  await signIn("manager");
  const held = await act(() => record.current.mutateAsync({ ...input, amount: 90_000_000 }));
  expect(held.status).toBe("pending_approval");
});

test("the stock is read again when the goods came with their invoice", async () => {
  const readStock = jest.fn(async () => []);
  // The query has to be mounted, since invalidating it refetches at once only while something uses
  // it.
  mountHook(() => useQuery({ queryKey: lowStockKeys.all, queryFn: readStock }));
  const purchase = mountHook(() => useRecordPurchase());
  const record = async (receiveNow: boolean) => {
    const lines = [{ variantId: 10, quantity: 1, unitCost: 1_000_000 }];
    const input = { supplierPartyId: "csupplier0001", branchId: 1, lines, receiveNow };
    await act(() => purchase.current.mutateAsync(input));
  };
  await record(false);
  // The one read comes from mounting. An invoice without receipt of the goods leaves the stock as
  // it was, so it causes no second read.
  expect(readStock).toHaveBeenCalledTimes(1);
  await record(true);
  expect(readStock).toHaveBeenCalledTimes(2);
});

test("a document is paid and taken back", async () => {
  const record = mountHook(useRecordExpense);
  // A party and no `paidFromAccountId` make this a credit expense, so all 900 is still owed.
  const credit = { kind: "EXPENSE" as const, accountId: "gl-6101", amount: 900, partyId: "party-1" };
  const recorded = await act(() => record.current.mutateAsync(credit));
  // Narrows the type as well: `document` is read only from a posted result.
  if (recorded.status !== "posted") throw new Error("It was held");
  const expenseId = (recorded.document as ExpenseDocument).id;
  const expense = mountHook(() => useExpense(expenseId));
  const pay = mountHook(usePayExpense);
  // `paidAmount` is what the user saw as paid when submitting. It tells a retry from a second
  // payment of the same size.
  const payment = (amount: number, paidAmount: number) => {
    const body = { method: "CASH" as const, financialAccountId: "cashbox", amount };
    return pay.current.mutateAsync({ expenseId, body, paidAmount });
  };
  app.service.next(`/v0/expenses/${expenseId}/pay`, { lost: true });
  await act(() => expect(payment(400, 0)).rejects.toThrow());
  await act(() => expect(payment(300, 0)).rejects.toThrow("سند قبلی"));
  // The lost payment of 400 was recorded and the attempt with 300 was not: 900 − 400 = 500.
  await waitFor(() => expect(expense.current.data?.remaining).toBe(500));

  // If the user has seen that the payment was recorded, the same amount again is a second payment.
  app.service.next(`/v0/expenses/${expenseId}/pay`, { lost: true });
  await act(() => expect(payment(100, 400)).rejects.toThrow());
  await act(() => payment(100, 500));
  // Both payments of 100 count, so 500 becomes 300. Taken for a retry, the second would have left
  // 400.
  await waitFor(() => expect(expense.current.data?.remaining).toBe(300));

  const vouchers = mountHook(() => useDocumentList({ type: "PAYMENT", filters: { direction: "PAYMENT" } }));
  // Paying an expense creates a payment voucher. The amount 400 singles it out from the two
  // payments of 100.
  const findPayment = () => vouchers.current.rows.find(({ amount }) => amount === 400);
  await waitFor(() => expect(findPayment()).toBeDefined());
  const voucherId = findPayment()?.id ?? "";
  const shown = mountHook(() => useVoucher(voucherId));
  const reverse = mountHook(useReverseVoucher);
  // The spaces around the reason must be gone in the stored document, which the mounted
  // `useVoucher` shows once it is refetched.
  await act(() => reverse.current.mutateAsync({ voucherId, reason: " ثبت اشتباه " }));
  await waitFor(() =>
    expect(shown.current.data).toMatchObject({ status: "REVERSED", reversalReason: "ثبت اشتباه" }),
  );
});

test("a voice note is read, and a refusal is told in words", async () => {
  const send = (uri: string) =>
    requestFormMagic("expense", {
      source: { kind: "VOICE", uri, durationMs: 900 },
      context: { today: "2026-03-21" },
      signal: new AbortController().signal,
    });
  await expect(send("data:audio/mp4;base64,AAAA")).resolves.toMatchObject({
    fields: { amount: 2_000_000 },
    source: { currencyCode: "TMN" },
  });
  // The wording of the refusal must reach the caller as the error's message. It applies to one
  // request only.
  app.service.next("/v0/form-magic/expense", { refuse: "دسترسی ندارید" });
  await expect(send("data:audio/mp4;base64,AAAA")).rejects.toThrow("دسترسی ندارید");
  // A blank `uri` means that there is no recording, which gets a message of its own.
  await expect(send(" ")).rejects.toThrow("فایل صوتی ضبط‌شده در دسترس نیست");
});
