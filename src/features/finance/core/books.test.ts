import { addDays, todayIso } from "@/domain/dates/jalali";
import { readHook } from "../../../../test/read-hook";
import { startService } from "../../../../test/service";
import { getFinanceDashboard } from "./dashboard-api";
import { isFinanceAccessError } from "./errors";
import { recordExpense } from "./requests/expenses";
import { listMoneyAccounts } from "./requests/money-accounts";
import { getParty, listPartyBalances } from "./requests/parties";
import { recordVoucher, type VoucherInput } from "./requests/vouchers";
import { useAttemptKey } from "./use-attempt-key";

const app = startService();
beforeEach(() => app.signIn("owner"));

const balanceOf = async (id: string) => {
  const { accounts } = await listMoneyAccounts();
  return Number(accounts.find((account) => account.id === id)?.balance);
};

test("a payment whose reply was lost is recorded once", async () => {
  const [creditor] = (await listPartyBalances({ view: "creditors" })).items;
  const before = await balanceOf("bank");
  const payment: VoucherInput = {
    direction: "PAYMENT",
    partyId: creditor.id,
    lines: [{ method: "BANK_TRANSFER", financialAccountId: "bank", amount: 400_000 }],
  };
  const attempt = readHook(useAttemptKey);
  app.service.next("/v0/treasury/vouchers/record", { lost: true });
  await expect(recordVoucher(payment, attempt.keyFor(payment))).rejects.toThrow("اتصال به سرور برقرار نشد");
  const result = await recordVoucher({ ...payment }, attempt.keyFor({ ...payment }));

  expect(result).toMatchObject({ status: "posted", duplicate: true, document: { total: 400_000 } });
  expect(await balanceOf("bank")).toBe(before - 400_000);
  const { balances } = await getParty(creditor.id);
  expect(balances?.net).toBe(Number(creditor.balances?.net) + 400_000);
});

test("an attempt has one key until its input changes or it succeeds", () => {
  const attempt = readHook(useAttemptKey);
  const first = attempt.keyFor({ amount: 1 });
  expect(first).toMatch(/^m-fin-[0-9a-z]{8}-[0-9a-z]{10}$/);
  expect(attempt.keyFor({ amount: 1 })).toBe(first);
  expect(attempt.keyFor({ amount: 2 })).not.toBe(first);
  expect(attempt.keyFor({ amount: 1 })).not.toBe(first);

  const byEdit = readHook(() => useAttemptKey({ byEdit: true }));
  const held = byEdit.keyFor({ amount: 1 });
  expect(byEdit.keyFor({ amount: 2 })).toBe(held);
  byEdit.reset();
  expect(byEdit.keyFor({ amount: 2 })).not.toBe(held);
});

test("an expense lowers this month's profit, and one of last month does not", async () => {
  const profit = async () => {
    const { cards } = await getFinanceDashboard("month");
    return Number(cards.find(({ key }) => key === "netProfit")?.value);
  };
  const before = await profit();
  const expense = {
    kind: "EXPENSE",
    accountId: "gl-6107",
    amount: 90_000,
    paidFromAccountId: "cashbox",
  } as const;
  await recordExpense(expense, "one");
  await recordExpense({ ...expense, effectiveDate: addDays(todayIso(), -40) }, "two");
  expect(await profit()).toBe(before - 90_000);
});

test("someone without the right is told so, and not asked to try again", async () => {
  await app.signIn("cashier");
  const error = await listMoneyAccounts().catch((failure: unknown) => failure);
  expect(isFinanceAccessError(error)).toBe(true);
});
