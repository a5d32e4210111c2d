import type { ReconciliationInput } from "@/domain/terminals/reconciliation-proof";
import {
  type TerminalServerAttempt,
  terminalAttemptListSchema,
  terminalAttemptSchema,
} from "@/domain/terminals/records";
import { MAIN_BRANCH } from "../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import type { BankCharge } from "../../../local-service/terminal-simulator";
import { openTerminalShop, type Protocol, type TerminalShop } from "../../../test/terminal-shop";
import {
  getFrozenTerminalWorkflow,
  listMobileTerminalWorkflows,
  pendingMobileTerminalReconciliation,
  submitMobileTerminalReconciliation,
  syncMobileTerminalReconciliation,
  withTerminalContextChange,
} from "./context";
import { openBankTerminalJournal } from "./journal";
import { createTerminalRequest } from "./request";
import { getMobileTerminalService, type MobileTerminalService } from "./service";

/** Runs a whole sale that is paid on the terminal, until the order is recorded. */
async function sell(shop: TerminalShop) {
  const { service, checkout, id } = await shop.startSale();
  await service.collect(checkout, shop.terminal, checkout.totalAmount);
  await finish(service, id);
}

/** Records the order if the card was charged; otherwise cancels the checkout, so that the seller can edit the sale. */
async function finish(service: MobileTerminalService, workflowId: string) {
  const workflow = await service.resumeCheckout(workflowId);
  if (workflow.state !== "FINALIZED") {
    const attempts = await attemptsOf(workflow.checkout?.id);
    if (!attempts.some(({ bankState }) => bankState === "SUCCEEDED"))
      return service.cancelCreation(workflowId);
    await service.finalize(workflow);
  }
  await service.acknowledgeCompletion(workflow);
}

async function attemptsOf(checkoutId: string | undefined) {
  const path = `/terminal-payment-attempts?checkoutId=${checkoutId}`;
  return (await createTerminalRequest(MAIN_SHOP)(path, terminalAttemptListSchema)).items;
}

/** What staff enter from the bank's statement. */
function statementOf(charge: BankCharge | undefined): ReconciliationInput {
  return {
    outcome: charge ? "SUCCEEDED" : "DECLINED",
    source: "BANK_STATEMENT",
    externalReference: "statement-1",
    reason: "صورت‌حساب بانک",
    happenedAt: charge?.happenedAt ?? new Date().toISOString(),
    responseCode: charge?.responseCode ?? "51",
    rrn: charge?.rrn ?? "",
    traceNo: charge?.traceNumber ?? "",
    lastFour: charge?.cardNumber?.slice(-4) ?? "",
  };
}

/** What the app and its user do after a restart: check the open payments, ask the bank where needed, finish. */
async function resume({ simulator }: TerminalShop) {
  const frozen = await getFrozenTerminalWorkflow(MAIN_SHOP);
  const pending = (await listMobileTerminalWorkflows(MAIN_SHOP)).find((one) => one.completionPending);
  const workflow = frozen ?? pending;
  if (!workflow) return "nothing open";
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  await service.resumeCheckout(workflow.id);
  let isAsked = false;
  for (const { intent } of await service.pendingAttempts()) {
    const isUnknown = await service.recover(intent.attemptId).then(
      () => false,
      (error) => error.message === "PROFILE_UNAVAILABLE" || Promise.reject(error),
    );
    if (!isUnknown) continue;
    isAsked = true;
    await service.stopForReconciliation(intent.attemptId);
    const path = `/terminal-payment-attempts/${intent.attemptId}`;
    const remote = await createTerminalRequest(MAIN_SHOP)(path, terminalAttemptSchema);
    // If a proof is already stored, the service may have received it, so only the same proof can be sent again.
    const stored = await pendingMobileTerminalReconciliation(MAIN_SHOP, intent.attemptId);
    const proof = stored ? undefined : statementOf(simulator.charges[0]);
    const reconciled = await submitMobileTerminalReconciliation(MAIN_SHOP, remote, proof);
    await syncMobileTerminalReconciliation(MAIN_SHOP, MAIN_BRANCH, reconciled);
  }
  await finish(service, workflow.id);
  return isAsked ? "settled by the bank's statement" : "settled by the app";
}

/** Returns the amounts that the bank has charged, and those recorded in the shop's orders, in rials. */
function moneyOf({ simulator, newOrders }: TerminalShop) {
  const charged = simulator.charges.map(({ amountRial }) => amountRial);
  const booked = newOrders().flatMap(({ payments }) => payments.map(({ amount }) => amount * 10));
  return { charged, booked };
}

/** Returns the states of all attempts on the service and in the phone's journal, and the journal's open attempts. */
async function attemptsOnBothSides({ records }: TerminalShop) {
  const journal = await openBankTerminalJournal({
    businessId: MAIN_SHOP,
    executorId: records.executors[0].id,
  });
  const stateOf = (attempt: Pick<TerminalServerAttempt, "bankState" | "postingState"> | null) =>
    `${attempt?.bankState} ${attempt?.postingState}`;
  const remote = records.attempts.map(stateOf);
  const local = await Promise.all(records.attempts.map(async ({ id }) => stateOf(await journal.read(id))));
  return { remote, local, open: await journal.listUnresolved() };
}

/** Runs the app until `work` is done or the app is killed at `step`. Returns the steps that it reached. */
async function runUntil(
  step: string | undefined,
  { phone, simulator }: TerminalShop,
  work: () => Promise<unknown>,
) {
  phone.diesAt = step;
  await Promise.race([phone.start(), work()]);
  // The terminal continues without the phone: wait until it has finished.
  await simulator.idle();
  phone.diesAt = undefined;
  return phone.steps;
}

/** Restarts the app. Checks that phone, bank and shop agree on the money, and that nothing blocks sales or sign-out. */
async function expectAgreement(shop: TerminalShop, lastStep = "not interrupted") {
  shop.phone.start();
  const way = await resume(shop);
  const { charged, booked } = moneyOf(shop);
  expect({ lastStep, booked }).toEqual({ lastStep, booked: charged });
  expect(charged.length).toBeLessThanOrEqual(1);

  // The next customer can pay on the same terminal, and then the user can sign out.
  await sell(shop);
  expect(moneyOf(shop).booked).toHaveLength(charged.length + 1);
  await withTerminalContextChange(async () => {});
  const { remote, local, open } = await attemptsOnBothSides(shop);
  expect({ lastStep, local, open }).toEqual({ lastStep, local: remote, open: [] });
  return { money: charged.length > 0 ? "charged once, recorded" : "not charged, no order", way };
}

test.each<Protocol>(["sadad", "novin"])(
  "a %s purchase that is interrupted anywhere leaves phone, bank and shop in agreement",
  async (protocol) => {
    const table: string[] = [];
    const buy = async (lastStep?: string) => {
      const shop = await openTerminalShop(protocol);
      try {
        const steps = await runUntil(lastStep, shop, () => sell(shop));
        const { money, way } = await expectAgreement(shop, lastStep);
        const end = lastStep && steps.includes(lastStep) ? lastStep : "not interrupted";
        table.push([end.padEnd(56), money.padEnd(24), way].join(""));
        return steps;
      } finally {
        await shop.close();
      }
    };
    for (const step of await buy()) await buy(step);
    expect(table[0]).toMatch(/^not interrupted +charged once, recorded/);
    console.log(`${protocol}: the app dies …\n${table.join("\n")}`);
  },
  120_000,
);

/**
 * Each case has a title, a function that causes a problem, and the expected result. The function returns the app's
 * remedy for the problem, which the test interrupts at every step.
 */
const remedies: [string, (shop: TerminalShop) => Promise<() => Promise<unknown>>, string][] = [
  [
    "a payment in doubt is recovered",
    async (shop) => {
      const { service, checkout } = await shop.startSale();
      shop.simulator.manners = { cutAfterBytes: 40 };
      const attempt = await service.collect(checkout, shop.terminal, checkout.totalAmount);
      expect(attempt.bankState).toBe("UNKNOWN");
      shop.simulator.manners = {};
      return () => resume(shop);
    },
    "charged once, recorded",
  ],
  [
    "a payment that the terminal never heard of is taken back",
    async (shop) => {
      const { service, checkout } = await shop.startSale();
      shop.service.next("/v0/terminal-payment-attempts/prepare", { lost: true });
      await expect(service.collect(checkout, shop.terminal, checkout.totalAmount)).rejects.toThrow();
      const [{ intent }] = await service.pendingAttempts();
      return async () => {
        const restarted = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
        await restarted.cancel(intent.attemptId);
      };
    },
    "not charged, no order",
  ],
  [
    "a sale whose beginning went unheard is given up",
    async (shop) => {
      shop.service.next("/v0/terminal-checkouts", { lost: true });
      await expect(shop.startSale()).rejects.toThrow();
      return async () => {
        const restarted = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
        const [{ id }] = await restarted.workflows();
        await restarted.cancelCreation(id);
      };
    },
    "not charged, no order",
  ],
];

test.each(remedies)(
  "while %s, the app may be interrupted anywhere",
  async (_, prepare, money) => {
    const remedy = async (lastStep?: string) => {
      const shop = await openTerminalShop("sadad");
      try {
        shop.phone.start();
        const work = await prepare(shop);
        const steps = await runUntil(lastStep, shop, work);
        expect(await expectAgreement(shop, lastStep)).toMatchObject({ money });
        return steps;
      } finally {
        await shop.close();
      }
    };
    for (const step of await remedy()) await remedy(step);
  },
  120_000,
);
