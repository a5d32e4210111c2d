import type { ReconciliationInput } from "@/domain/terminals/reconciliation-proof";
import { terminalAttemptListSchema, terminalAttemptSchema } from "@/domain/terminals/records";
import { catalogOf } from "../../../local-service/catalog/records";
import { ordersOf } from "../../../local-service/orders/records";
import { MAIN_BRANCH } from "../../../local-service/sample/branches";
import { MAIN_SHOP } from "../../../local-service/sample/people";
import { type BankCharge, TerminalSimulator } from "../../../local-service/terminal-simulator";
import { terminalsOf } from "../../../local-service/terminals/records";
import { terminals } from "../../../local-service/terminals/terminals";
import { startService } from "../../../test/service";
import { TestPhone } from "../../../test/terminal-phone";
import {
  getFrozenTerminalWorkflow,
  submitMobileTerminalReconciliation,
  syncMobileTerminalReconciliation,
  withTerminalContextChange,
} from "./context";
import { createTerminalRequest } from "./request";
import { getMobileTerminalService } from "./service";

type Protocol = "sadad" | "novin";

/** A shop with one terminal, its bank and one phone. */
async function openShop(protocol: Protocol) {
  const { service, storeSession } = startService();
  terminals(service.app, service.shop);
  await storeSession("owner");
  const place = service.at(MAIN_SHOP);
  const records = terminalsOf(place);
  const terminal = records.terminals.find(({ currentRevision }) => currentRevision.provider === protocol);
  if (!terminal) throw new Error(`no ${protocol} terminal`);
  const revision = terminal.currentRevision;
  const identity = {
    terminalId: revision.terminalId ?? "",
    merchantId: revision.merchantId ?? "",
    host: revision.host,
    port: 0,
  };
  const simulator = new TerminalSimulator(protocol, identity);
  revision.port = await simulator.start();

  const phone = new TestPhone();
  const answer = globalThis.fetch;
  globalThis.fetch = (input, init) => {
    const path = String(input)
      .replace(/^.*\/v0\//, "")
      .replace(/(checkout-|\b[0-9a-f]{32}\b)\d*/g, "…");
    return phone.effect(`${init?.method} ${path}`, () => answer(input, init));
  };
  return { phone, simulator, terminal, records, orders: ordersOf(place), variant: variantOf(place) };
}
type Shop = Awaited<ReturnType<typeof openShop>>;

function variantOf(place: Parameters<typeof catalogOf>[0]) {
  const variants = catalogOf(place).products.flatMap((product) => product.variants);
  const inStock = variants.find(({ stock }) =>
    stock.some(({ branchId, quantity }) => branchId === MAIN_BRANCH && quantity > 0),
  );
  return inStock?.id;
}

/** The sale, from the press on the terminal to the recorded order. */
async function sell({ terminal, variant }: Shop) {
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  const id = await service.newOperationId();
  const items = [{ variantId: variant, quantity: 1 }];
  const workflow = await service.createCheckout({
    idempotencyKey: id,
    localSaleId: id,
    kind: "NEW_SALE",
    channel: "mobile",
    branchId: MAIN_BRANCH,
    saleIntent: { branchId: MAIN_BRANCH, sourceChannel: "MOBILE", items, payments: [] },
  });
  if (!workflow.checkout) throw new Error("no checkout");
  await service.collect(workflow.checkout, terminal, workflow.checkout.totalAmount);
  await finish(service, id);
}

type Service = Awaited<ReturnType<typeof getMobileTerminalService>>;

/** Records the order when the card was charged, and gives the sale back to the seller when it was not. */
async function finish(service: Service, workflowId: string) {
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
async function resume({ simulator }: Shop) {
  const workflow = await getFrozenTerminalWorkflow(MAIN_SHOP);
  if (!workflow) return "nothing begun";
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  await service.resumeCheckout(workflow.id);
  let isAsked = false;
  for (const { intent } of await service.pendingAttempts()) {
    const attempt = await service.recover(intent.attemptId).catch(() => null);
    if (attempt) continue;
    isAsked = true;
    await service.stopForReconciliation(intent.attemptId);
    const path = `/terminal-payment-attempts/${intent.attemptId}`;
    const remote = await createTerminalRequest(MAIN_SHOP)(path, terminalAttemptSchema);
    const proof = statementOf(simulator.charges[0]);
    const reconciled = await submitMobileTerminalReconciliation(MAIN_SHOP, remote, proof);
    await syncMobileTerminalReconciliation(MAIN_SHOP, MAIN_BRANCH, reconciled);
  }
  await finish(service, workflow.id);
  return isAsked ? "settled by the bank's statement" : "settled by the app";
}

describe.each<Protocol>(["sadad", "novin"])("a %s purchase", (protocol) => {
  test("interrupted at any step, leaves phone, bank and shop in agreement", async () => {
    const whole = await openShop(protocol);
    whole.phone.start();
    await sell(whole);
    const { steps } = whole.phone;
    expect([whole.simulator.charges.length, whole.orders[0].paymentStatus]).toEqual([1, "PAID"]);
    await close(whole);

    const table: string[] = [];
    for (const [index, step] of steps.entries()) {
      const shop = await openShop(protocol);
      const ordersBefore = shop.orders.length;
      shop.phone.diesAt = index + 1;
      const died = shop.phone.start();
      await Promise.race([died, sell(shop)]);
      shop.phone.diesAt = undefined;
      shop.phone.start();
      const way = await resume(shop);

      // The phone lets the user go only when nothing is open any more.
      await withTerminalContextChange(async () => {});
      const charged = shop.simulator.charges.reduce((sum, { amountRial }) => sum + amountRial, 0);
      const sold = shop.orders.slice(0, shop.orders.length - ordersBefore);
      const booked = sold
        .flatMap(({ payments }) => payments)
        .reduce((sum, { amount }) => sum + amount * 10, 0);
      const open = shop.records.attempts.filter(({ bankState, postingState }) =>
        bankState === "SUCCEEDED"
          ? postingState !== "POSTED"
          : !["DECLINED", "CANCELLED"].includes(bankState),
      );
      const outcome = {
        step,
        charges: Math.min(shop.simulator.charges.length, 2),
        booked,
        open: open.length,
      };
      expect(outcome).toEqual({ step, charges: sold.length, booked: charged, open: 0 });
      table.push(
        `${step.padEnd(70)} ${charged ? "charged once, recorded" : "not charged, no order "}  ${way}`,
      );
      await close(shop);
    }
    console.log(`${protocol}: ${steps.length} interruptions\n${table.join("\n")}`);
  }, 120_000);
});

async function close({ phone, simulator }: Shop) {
  phone.remove();
  await simulator.stop();
}
