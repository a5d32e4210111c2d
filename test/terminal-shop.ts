/*
 * Sets up a card payment from end to end: a signed-in shop on an in-process service, a terminal
 * simulator on a real local port, and a phone that can be killed at any step. Requests pass
 * through the phone, so each is a step at which the app can die. A test starts a sale, drives the
 * phone, checks the new orders and finally calls `close`.
 */
import { getMobileTerminalService } from "@/features/bank-terminals/service";
import { catalogOf } from "../local-service/catalog/records";
import { ordersOf } from "../local-service/orders/records";
import { MAIN_BRANCH } from "../local-service/sample/branches";
import { MAIN_SHOP } from "../local-service/sample/people";
import { TerminalSimulator } from "../local-service/terminal-simulator";
import { terminalsOf } from "../local-service/terminals/records";
import { startService } from "./service";
import { TestPhone } from "./terminal-phone";

export type Protocol = "sadad" | "novin";

/** Signs in to the sample shop, and simulates one of its card terminals, the bank behind it and a phone. */
export async function openTerminalShop(protocol: Protocol) {
  const { service, signIn } = startService();
  await signIn("owner");
  const place = service.at(MAIN_SHOP);
  const records = terminalsOf(place);
  const terminal = records.terminals.find(({ currentRevision }) => currentRevision.provider === protocol);
  if (!terminal) throw new Error(`no ${protocol} terminal`);
  const { currentRevision } = terminal;
  const { host, terminalId = "", merchantId = "" } = currentRevision;
  // Port 0 lets the system pick a free port. The shop's record then gets the real one, so the app
  // finds the simulator through its usual settings.
  const simulator = new TerminalSimulator(protocol, { terminalId, merchantId, host, port: 0 });
  currentRevision.port = await simulator.start();

  const phone = new TestPhone();
  // Wrapped only after the sign-in, so that earlier requests are not steps. After a kill, a
  // request neither begins nor settles.
  const answer = globalThis.fetch;
  globalThis.fetch = (input, init) => {
    // Step names must be the same on every run, so changing ids are cut out: "checkout-12" becomes
    // "…", as does a run of 32 hex digits.
    const path = String(input)
      .replace(/^.*\/v0\//, "")
      .replace(/(checkout-|\b[0-9a-f]{32}\b)\d*/g, "…");
    return phone.effect(`${init?.method} ${path}`, () => answer(input, init));
  };
  const orders = ordersOf(place);
  const known = orders.length;
  return {
    service,
    phone,
    simulator,
    terminal,
    records,
    startSale: () => startSale(variantOf(place)),
    // Relies on new orders being put at the front: with 5 known and 7 now, it returns the first
    // two.
    newOrders: () => orders.slice(0, orders.length - known),
    close: async () => {
      // Goes first because it kills the app and destroys its sockets while the simulator still
      // runs.
      phone.remove();
      await simulator.stop();
    },
  };
}
export type TerminalShop = Awaited<ReturnType<typeof openTerminalShop>>;

/** Creates a checkout for one product, to be paid on the terminal. */
async function startSale(variantId: number | undefined) {
  const service = await getMobileTerminalService(MAIN_SHOP, MAIN_BRANCH);
  const id = await service.newOperationId();
  const items = [{ variantId, quantity: 1 }];
  const workflow = await service.createCheckout({
    idempotencyKey: id,
    localSaleId: id,
    kind: "NEW_SALE",
    channel: "mobile",
    branchId: MAIN_BRANCH,
    saleIntent: { branchId: MAIN_BRANCH, sourceChannel: "MOBILE", items, payments: [] },
  });
  const { checkout } = workflow;
  if (!checkout) throw new Error("no checkout");
  return { service, id, workflow, checkout };
}

/**
 * Picks the first variant with stock in the main branch, as stock elsewhere does not count.
 */
function variantOf(place: Parameters<typeof catalogOf>[0]) {
  const variants = catalogOf(place).products.flatMap((product) => product.variants);
  const inStock = variants.find(({ stock }) =>
    stock.some(({ branchId, quantity }) => branchId === MAIN_BRANCH && quantity > 0),
  );
  return inStock?.id;
}
