/*
 * Runs requests against a service created in this process and checks that the books still agree
 * with themselves afterwards. The tests share that one service, so they compare money accounts
 * with a balance read at the start of the test instead of a fixed figure. Requests go through
 * `post` or a signed GET, and the results are read both from the replies and directly from the
 * books. The recurring check is `unexplained`, which compares two separate records of the same
 * debt: the open items and the journal entries.
 */
import { createService } from "../service";
import { balanceOf, moneyBalance, partyBalance } from "./books";
import { partnersOf } from "./partners";
import { booksOf } from "./records";
import { salesDimensions, soldIn } from "./sales-figures";

const service = createService();
const place = () => service.at("naroon");

/**
 * Sends the body as JSON in the owner's session and returns the parsed reply without looking at
 * the HTTP status. A refusal therefore does not throw here; it shows up as an `error` in the
 * returned object, which the tests match against.
 */
async function post(path: string, body: object = {}, method = "POST") {
  const { headers } = service.session("owner");
  const reply = await service.request(path, {
    method,
    headers: { ...headers, "content-type": "application/json" },
    body: JSON.stringify(body),
  });
  return reply.json();
}

/** Parties whose balance differs from the sum of their open items. Without advance payments, there must be none. */
const unexplained = () => {
  const books = booksOf(place());
  return partnersOf(place()).filter(({ id }) => {
    const items = books.openItems.filter((item) => item.partyId === id);
    const open = items.reduce(
      (sum, { side, remaining }) => sum + (side === "PAYABLE" ? -remaining : remaining),
      0,
    );
    // Payables count as negative because `partyBalance` is negative when the shop owes the party.
    // A party with an open receivable of 500 and an open payable of 300 must have a balance of
    // exactly 200.
    return open !== partyBalance(books, id);
  });
};

test("documents that are posted, paid and taken back leave books that add up", async () => {
  const books = booksOf(place());
  expect(unexplained()).toEqual([]);
  const bank = moneyBalance(books, "bank");

  // The pay route refuses an expense without an open item, so the test needs one that was recorded
  // on credit.
  const owed = books.expenses.find(({ isCredit }) => isCredit);
  const payment = { lines: [{ method: "BANK_TRANSFER", financialAccountId: "bank", amount: 1_000_000 }] };
  expect(await post(`/v0/expenses/${owed?.id}/pay`, payment)).toMatchObject({ success: true });
  // This takes the first payment that settled something, which need not be the one made just
  // above. Reversing it has to make the debts it settled open again, or `unexplained` would list
  // the party.
  const paid = books.vouchers.find(
    ({ direction, allocated }) => direction === "PAYMENT" && Number(allocated) > 0,
  );
  expect(await post(`/v0/treasury/vouchers/${paid?.id}/reverse`, { reason: "ثبت اشتباه" })).toMatchObject({
    payload: { voucher: { status: "REVERSED" } },
  });
  // 2 × 700,000 is 1,400,000, and 10 percent tax adds 140,000, which gives the grand total of
  // 1,540,000 expected below.
  const goods = { variantId: 10, quantity: 2, unitCost: 700_000, taxRate: 10 };
  const purchase = { supplierPartyId: "csupplier0002", branchId: "1", lines: [goods] };
  expect(await post("/v0/purchases/record-with-receipt", purchase)).toMatchObject({
    payload: { invoice: { grandTotal: 1_540_000 } },
  });

  expect(unexplained()).toEqual([]);
  // The expense payment takes 1,000,000 out and the reversal puts the whole voucher back, so this
  // holds only if the voucher found was paid entirely from the bank account. The purchase moves no
  // money in the bank.
  expect(moneyBalance(books, "bank")).toBe(bank - 1_000_000 + Number(paid?.total));
  expect(balanceOf(books.entries.flatMap(({ lines }) => lines))).toBe(0);
});

test("a cheque that bounces is owed again until it goes back to the bank or is paid for", async () => {
  const books = booksOf(place());
  const cheque = books.cheques.find(({ number }) => number === "118842");
  // The supplier is paid with a cheque the shop already holds. When that cheque bounces, the debts
  // on both sides of it have to match the open items again.
  const line = { method: "CHEQUE", amount: Number(cheque?.amount), endorsedChequeId: cheque?.id };
  const payment = { direction: "PAYMENT", partyId: "csupplier0001", lines: [line] };
  expect(await post("/v0/treasury/vouchers/record", payment)).toMatchObject({ success: true });
  const move = (id: string | undefined, toStatus: string, accountId?: string) =>
    post(`/v0/treasury/cheques/${id}/transition`, { toStatus, accountId, reason: "کسری موجودی" });

  expect(await move(cheque?.id, "BOUNCED")).toMatchObject({ success: true });
  expect(unexplained()).toEqual([]);
  // A bounced cheque whose amount is still owed cannot be handed back. Depositing it again, on the
  // next line, is accepted.
  expect(await move(cheque?.id, "RETURNED")).toMatchObject({ error: "BOUNCED_CHEQUE_OPEN" });
  expect(await move(cheque?.id, "DEPOSITED", "bank")).toMatchObject({ success: true });
  expect(unexplained()).toEqual([]);
});

test("what is paid for a sale later, and what comes back, reaches the books", async () => {
  const customerId = 5;
  // Reads the same debt from two places, the open balances endpoint and the journal entries,
  // followed by the cash in the till. The first two figures must stay equal after every step.
  const balances = async () => {
    const { headers } = service.session("owner");
    const reply = await service.request(`/v0/open-balances?customerId=${customerId}`, { headers });
    const books = booksOf(place());
    return [
      (await reply.json()).payload.totals.remaining,
      partyBalance(books, `party-${customerId}`),
      moneyBalance(books, "cashbox"),
    ];
  };
  const [, , cash] = await balances();
  const items = [{ variantId: 20, quantity: 2 }];
  const inCash = (amount: number) => [{ paymentMethodId: 1, amount }];
  const sale = { branchId: 1, userId: customerId, items, payments: inCash(560_000) };
  const { payload: order } = await post("/v0/orders", sale);
  // Two units cost 2,560,000, or 1,280,000 each. Paying 560,000 at once leaves 2,000,000 owed,
  // provided that the customer owed nothing before.
  expect(await balances()).toEqual([2_000_000, 2_000_000, cash + 560_000]);
  await post(`/v0/open-balances/invoices/${order.salesInvoiceId}/collect`, { rows: inCash(1_000_000) });
  expect(await balances()).toEqual([1_000_000, 1_000_000, cash + 1_560_000]);

  const returned = { items: [{ saleOrderItemId: order.items[0].id, quantity: 1 }], refundAmount: 1_280_000 };
  const { payload: request } = await post(`/v0/orders/${order.id}/return`, {
    ...returned,
    refundPaymentMethodId: 1,
  });
  // The requests are awaited one at a time, so that each status is set before the next one is
  // asked for.
  for (const status of ["IN_PROGRESS", "INSPECTION_COMPLETE", "RETURNED"])
    await post(`/v0/returns/${request.id}/status`, { status }, "PATCH");
  // Returning one unit is worth 1,280,000 and the customer owed only 1,000,000, so 280,000 goes
  // back in cash. The till had gained 1,560,000 and keeps 1,280,000, the price of the unit that
  // was not returned.
  expect(await balances()).toEqual([0, 0, cash + 1_280_000]);
  // A refund is not an advance payment, so nothing of it remains to be allocated to a later invoice.
  expect(booksOf(place()).vouchers.at(-1)).toMatchObject({ direction: "PAYMENT", unallocated: 0 });
  // Both calls group the same sales, so the totals must not depend on the dimension chosen.
  const [byCategory, byChannel] = (["category", "channel"] as const).map((by) => {
    const sold = soldIn(place(), booksOf(place()), () => true);
    return salesDimensions(place(), sold, by).totals;
  });
  expect(byCategory).toEqual(byChannel);
  expect(unexplained()).toEqual([]);
});

test("open balances ask of a customer what the books say is owed", async () => {
  const { headers } = service.session("owner");
  const ask = async (path: string) => (await (await service.request(path, { headers })).json()).payload;
  const [plan] = (await ask("/v0/installments?partyId=party-3")).items;
  const { id, remaining, lateFee } = plan.installments[1];
  const inCash = (amount: number) => [{ paymentMethodId: 1, amount }];
  // The late fee is paid together with the remaining amount of the installment, so the books have
  // to take in both without leaving a difference.
  await post(`/v0/installments/items/${id}/collect`, { payments: inCash(remaining + lateFee) });
  await post("/v0/open-balances/invoices/older-8097/collect", { rows: inCash(3_800_000) });

  const asked: Record<string, number> = {};
  // A customer can have several open balances, while the books have one balance for each party.
  // The amounts are added up by party before they are compared.
  for (const { party, remaining } of (await ask("/v0/open-balances")).items)
    asked[`party-${party.customerId}`] = (asked[`party-${party.customerId}`] ?? 0) + remaining;
  expect(asked).toMatchObject({ "party-3": 1_200_000, "party-19": 70_000_000 });
  const books = booksOf(place());
  const owed = Object.keys(asked).map((party) => [party, partyBalance(books, party)]);
  expect(Object.fromEntries(owed)).toEqual(asked);
  expect(unexplained()).toEqual([]);
});

test("a draft changes no balance until it is posted, and is posted once", async () => {
  const books = booksOf(place());
  const draft = books.vouchers.find(({ status }) => status === "DRAFT");
  const bank = moneyBalance(books, "bank");
  expect(await post(`/v0/treasury/vouchers/${draft?.id}/post`)).toMatchObject({ success: true });
  // The first call removed the draft's posting function from `books.drafts`, so the second finds
  // nothing to run and the payment is not entered twice.
  expect(await post(`/v0/treasury/vouchers/${draft?.id}/post`)).toMatchObject({ error: "NOT_A_DRAFT" });
  expect(moneyBalance(books, "bank")).toBe(bank - Number(draft?.total));
});
