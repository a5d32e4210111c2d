/*
 * Records a payment and expenses through the finance request functions against the test service,
 * then reads the books again to check the effect. The owner is signed in before each test. The
 * recording tests read a figure first and expect a difference from it, so they do not depend on
 * the amounts the service starts with. The last test signs in as someone else and looks only at
 * the error.
 */
import { AttemptKey } from "@/core/attempt-key";
import { isForbidden } from "@/core/http/reply";
import { addDays, todayIso } from "@/domain/dates/jalali";
import { startService } from "../../../../test/service";
import { recordVoucherRequest, type VoucherRequestInput } from "../treasury/record/api";
import { getFinanceDashboard } from "./dashboard-api";
import { recordExpense } from "./requests/expenses";
import { listMoneyAccounts } from "./requests/money-accounts";
import { getParty, listPartyBalances } from "./requests/parties";

const app = startService();
beforeEach(() => app.signIn("owner"));

const balanceOf = async (id: string) => {
  const { accounts } = await listMoneyAccounts();
  return Number(accounts.find((account) => account.id === id)?.balance);
};

test("a payment whose reply was lost is recorded once", async () => {
  const [creditor] = (await listPartyBalances({ view: "creditors" })).items;
  const before = await balanceOf("bank");
  const payment: VoucherRequestInput = {
    direction: "PAYMENT",
    partyId: creditor.id,
    lines: [{ method: "BANK_TRANSFER", financialAccountId: "bank", amount: 400_000 }],
  };
  // Both sends take their key from this one object. The second passes a copy of the payment, so
  // the key has to follow from the content and not from the object's identity.
  const attempt = new AttemptKey();
  app.service.next("/v0/treasury/vouchers/record", { lost: true });
  await expect(recordVoucherRequest(payment, attempt.of(payment))).rejects.toThrow(
    "اتصال به سرور برقرار نشد",
  );
  const result = await recordVoucherRequest({ ...payment }, attempt.of({ ...payment }));

  expect(result).toMatchObject({ status: "posted", duplicate: true, document: { total: 400_000 } });
  // Two recordings would have lowered the balance by 800,000.
  expect(await balanceOf("bank")).toBe(before - 400_000);
  const { balances } = await getParty(creditor.id);
  expect(balances?.net).toBe(Number(creditor.balances?.net) + 400_000);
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
  // No month has 40 days, so this date lies before the current month on whatever day the test
  // runs.
  await recordExpense({ ...expense, effectiveDate: addDays(todayIso(), -40) }, "two");
  expect(await profit()).toBe(before - 90_000);
});

test("someone without the right is told so, and not asked to try again", async () => {
  await app.signIn("cashier");
  const error = await listMoneyAccounts().catch((failure: unknown) => failure);
  expect(isForbidden(error)).toBe(true);
});
