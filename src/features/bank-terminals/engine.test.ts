/*
 * Runs the payment engine with its journal and transport against a simulated terminal, on a phone
 * set up by `TestPhone`. `shop` builds one such set, in which only the coordinator is a stub, and
 * a test changes the terminal's manners or single coordinator calls to provoke an outcome. The
 * table checks how a purchase ends and how often the terminal charged. The tests after it cover
 * timeouts, recovery, cancelling, probing and closing, where the order of steps matters.
 */
import type { TerminalAttempt } from "@/domain/terminals/attempt";
import type { TerminalPaymentIntent } from "@/domain/terminals/intent";
import { bankTerminalProtocols } from "@/domain/terminals/protocols";
import { type TerminalManners, TerminalSimulator } from "../../../local-service/terminal-simulator";
import { TestPhone } from "../../../test/terminal-phone";
import type { TerminalCoordinator } from "./coordinator-contract";
import { TerminalPaymentEngine } from "./engine";
import { openBankTerminalJournal } from "./journal";
import { createBankTerminalTransport } from "./transport";

/**
 * Maps the simulator's protocol names to the profile ids by which the engine looks up its adapter.
 */
const profiles = { sadad: "sadad-pcpos-1.6", novin: "novin-pcpos-5" };
type Protocol = keyof typeof profiles;

let phone: TestPhone;
/**
 * Set by `shop` and stopped after each test. A test that calls `shop` twice has to stop the first
 * simulator itself, because the second call overwrites this variable.
 */
let terminal: TerminalSimulator | undefined;
beforeEach(() => {
  phone = new TestPhone();
  phone.start();
});
afterEach(async () => {
  phone.remove();
  await terminal?.stop();
  terminal = undefined;
});

/** Starts an engine and a simulated terminal. The coordinator permits everything, unless `coordinator` overrides it. */
async function shop(
  protocol: Protocol,
  manners: TerminalManners = {},
  coordinator: Partial<TerminalCoordinator> = {},
  timeoutMs?: number,
) {
  const identity = { terminalId: "12345678", merchantId: "M1", host: "192.168.1.20", port: 0 };
  terminal = new TerminalSimulator(protocol, identity);
  terminal.manners = manners;
  // The intent below has to use the port returned here, since the identity only carries port 0.
  const port = await terminal.start();
  const journal = await openBankTerminalJournal({ businessId: "shop-1", executorId: "phone-1" });
  const engine = new TerminalPaymentEngine({
    journal,
    transport: createBankTerminalTransport(),
    coordinator: {
      // A probe passes no intent to `acquire`, so its lease gets the token "probe"; a payment's
      // lease gets the attempt id.
      acquire: async (_, __, intent) => ({ token: intent?.attemptId ?? "probe" }),
      // "FIRST" is the one reply after which the engine sends a purchase.
      arm: async () => "FIRST",
      release: async () => {},
      ...coordinator,
    },
    protocols: bankTerminalProtocols,
    runtime: { businessId: "shop-1", platform: "android" },
    timeoutMs,
  });
  // The bank id equals the simulator's `terminalId`, so a probe with this intent finds the
  // identity it expects. The amount of 120000 differs from the 5 that some cases let the terminal
  // answer for.
  const intent: TerminalPaymentIntent = {
    attemptId: "attempt-1",
    checkoutId: "checkout-1",
    paymentPartId: "part-1",
    terminalId: "terminal-1",
    terminalRevision: 1,
    terminalBankId: "12345678",
    profileId: profiles[protocol],
    endpoint: { host: "192.168.1.20", port },
    executorId: "phone-1",
    amountRial: 120000,
    currency: "IRR",
    requestReference: "attempt-1",
  };
  // `charges` is taken before any purchase, so the tests count on the simulator adding to this
  // same array.
  return { engine, journal, intent, charges: terminal.charges, simulator: terminal };
}

const failing = async () => {
  throw new Error("no answer");
};
/**
 * An uncertain outcome goes with "HELD": the engine does not release a terminal whose attempt is
 * not at rest.
 */
const unknown = { bankState: "UNKNOWN", coordinationState: "HELD" } as const;

/**
 * `charged` is the number of charges counted by the simulator, which can be 1 although the phone
 * does not learn the outcome. `ends` lists only the fields that matter for the case.
 */
type Case = {
  manners?: TerminalManners;
  coordinator?: Partial<TerminalCoordinator>;
  charged: number;
  ends: Partial<TerminalAttempt>;
};
/**
 * Ten cases run for both protocols, which gives 20 tests. In the two arming cases nothing is
 * charged and the attempt still ends as "UNKNOWN", because the journal already says "ARMED" when
 * the coordinator is asked.
 */
const cases: [Protocol, string, Case][] = (["sadad", "novin"] as const).flatMap(
  (protocol): [Protocol, string, Case][] => [
    [
      protocol,
      "an approval",
      {
        charged: 1,
        ends: { bankState: "SUCCEEDED", postingState: "PENDING", coordinationState: "RELEASED" },
      },
    ],
    [
      protocol,
      "an approval in single bytes",
      { manners: { inSingleBytes: true }, charged: 1, ends: { bankState: "SUCCEEDED" } },
    ],
    [
      protocol,
      "a refusal",
      {
        manners: { outcome: "decline" },
        charged: 0,
        ends: { bankState: "DECLINED", coordinationState: "RELEASED" },
      },
    ],
    [
      protocol,
      "a line that breaks in the answer",
      { manners: { cutAfterBytes: 40 }, charged: 1, ends: unknown },
    ],
    [
      protocol,
      "an answer that makes no sense",
      { manners: { garbles: true }, charged: 1, ends: { ...unknown, issue: "PROTOCOL_VIOLATION" } },
    ],
    [
      protocol,
      "the approval of another purchase",
      { manners: { answersForRial: 5 }, charged: 1, ends: { ...unknown, issue: "CORRELATION_MISMATCH" } },
    ],
    [
      protocol,
      "the refusal of another purchase",
      {
        manners: { outcome: "decline", answersForRial: 5 },
        charged: 0,
        ends: { ...unknown, issue: "CORRELATION_MISMATCH" },
      },
    ],
    [
      protocol,
      "an arming that another one came before",
      {
        coordinator: { arm: async () => "ALREADY_ARMED" },
        charged: 0,
        ends: { ...unknown, issue: "ARM_UNCERTAIN" },
      },
    ],
    [
      protocol,
      "an arming without an answer",
      { coordinator: { arm: failing }, charged: 0, ends: { ...unknown, issue: "TRANSPORT_FAILURE" } },
    ],
    [
      protocol,
      "a release without an answer",
      {
        coordinator: { release: failing },
        charged: 1,
        ends: { bankState: "SUCCEEDED", coordinationState: "RELEASE_PENDING", issue: "COORDINATION_FAILURE" },
      },
    ],
  ],
);
// These outcomes depend on the protocol: the same `cancel` manner leaves a Sadad attempt unknown
// but gives a Novin attempt the final state "CANCELLED".
cases.push(
  [
    "sadad",
    "the same answer twice",
    { manners: { answersTwice: true }, charged: 1, ends: { bankState: "SUCCEEDED" } },
  ],
  ["sadad", "the end without a result", { manners: { outcome: "cancel" }, charged: 0, ends: unknown }],
  [
    "novin",
    "a cancel at the terminal",
    { manners: { outcome: "cancel" }, charged: 0, ends: { bankState: "CANCELLED" } },
  ],
);

test.each(cases)("%s: %s", async (protocol, _, { manners, coordinator, charged, ends }) => {
  const { engine, journal, intent, charges } = await shop(protocol, manners, coordinator);
  const attempt = await engine.start(intent);
  expect(attempt).toMatchObject(ends);
  // What `start` returns must match what the journal holds, here compared in its JSON form.
  expect(await journal.read(intent.attemptId)).toEqual(JSON.parse(JSON.stringify(attempt)));
  // Whatever the outcome was, the same attempt is never sent again.
  expect(await engine.start(intent)).toMatchObject(ends);
  // Counted after the second `start`, so a purchase sent twice would show up as one charge too
  // many.
  expect(charges).toHaveLength(charged);
  // The same attempt id with another amount is a different payment, and is refused instead of
  // returning the stored attempt.
  await expect(engine.start({ ...intent, amountRial: 5 })).rejects.toThrow("INTENT_CONFLICT");
});

test("a terminal that does not answer in time leaves the payment unknown", async () => {
  // The terminal waits 5000 ms while the engine gives up after 500 ms.
  const { engine, intent } = await shop("novin", { delayMs: 5000 }, {}, 500);
  expect(await engine.start(intent)).toMatchObject({ ...unknown, issue: "TRANSPORT_FAILURE" });
  // Novin has no inquiry, so `recover` throws. It has stored "UNKNOWN" by then, which the next
  // line reads back.
  await expect(engine.recover(intent.attemptId)).rejects.toThrow("PROFILE_UNAVAILABLE");
  expect(await engine.observe(intent.attemptId)).toMatchObject(unknown);
});

test("a payment that never reached the terminal stays unsent and can be handed back", async () => {
  const released: string[] = [];
  const release = async (_: unknown, attempt: TerminalAttempt | null) =>
    void released.push(`${attempt?.bankState}`);
  const { engine, intent, simulator } = await shop("sadad", {}, { release });
  // With the simulator stopped, connecting fails before the purchase is armed. That is why the
  // attempt stays "PREPARED" and is released at once.
  await simulator.stop();
  terminal = undefined;
  const attempt = await engine.start(intent);
  expect(attempt).toMatchObject({
    bankState: "PREPARED",
    coordinationState: "RELEASED",
    issue: "TRANSPORT_FAILURE",
  });
  expect(released).toEqual(["PREPARED"]);
  // An unsent attempt is cancelled in the journal alone, so this works without a terminal.
  expect(await engine.requestCancel(intent.attemptId)).toMatchObject({ bankState: "CANCELLED" });
});

test("a release that failed is made up for by the next recovery", async () => {
  // The first release fails and leaves "RELEASE_PENDING"; the second, made by `recover`, succeeds
  // and also clears the issue.
  const release = jest.fn().mockRejectedValueOnce(new Error("offline")).mockResolvedValue(undefined);
  const { engine, intent } = await shop("novin", {}, { release });
  await engine.start(intent);
  const attempt = await engine.recover(intent.attemptId);
  expect(attempt).toMatchObject({ bankState: "SUCCEEDED", coordinationState: "RELEASED" });
  expect(attempt).not.toHaveProperty("issue");
});

test("a cancel reaches a running Sadad purchase, and no running Novin purchase", async () => {
  const sadad = await shop("sadad", { delayMs: 15_000 });
  // Not awaited yet, because the cancel has to arrive while the purchase is still running. The
  // journal entry awaited below shows that the purchase has been sent.
  const purchase = sadad.engine.start(sadad.intent);
  await phone.until("after journal IN_PROGRESS HELD");
  expect(await sadad.engine.requestCancel("attempt-1")).toMatchObject({ bankState: "CANCEL_REQUESTED" });
  // The cancel request alone does not settle the attempt. Without a final answer from the terminal
  // it ends as unknown, even though nothing was charged.
  expect(await purchase).toMatchObject(unknown);
  expect(sadad.charges).toHaveLength(0);
  await sadad.simulator.stop();

  // Both halves use the id "attempt-1", so the second one gets a new phone.
  phone.remove();
  phone = new TestPhone();
  phone.start();
  const novin = await shop("novin", { delayMs: 200 });
  const other = novin.engine.start(novin.intent);
  await phone.until("after journal IN_PROGRESS HELD");
  // The engine looks for the cancel capability before it writes to the journal, so the refused
  // cancel leaves the purchase undisturbed and it succeeds.
  await expect(novin.engine.requestCancel("attempt-1")).rejects.toThrow("PROFILE_UNAVAILABLE");
  expect(await other).toMatchObject({ bankState: "SUCCEEDED" });
});

test("a probe tells who answers, or only that somebody does", async () => {
  const { engine, intent, simulator } = await shop("sadad");
  expect(await engine.probe(intent)).toMatchObject({ status: "IDENTITY_VERIFIED", merchantBankId: "M1" });
  // Both ways of cutting the line before the first byte must count as silence after a successful
  // connection, not as a failed probe.
  for (const cutsHard of [false, true]) {
    simulator.manners = { cutAfterBytes: 0, cutsHard };
    expect(await engine.probe(intent)).toMatchObject({
      status: "CONNECTED_ONLY",
      issue: "IDENTITY_RESPONSE_UNAVAILABLE",
    });
  }
  simulator.manners = {};
  // An identity that contradicts the configuration is thrown, unlike a missing one: "9" was
  // expected and "12345678" answers.
  await expect(engine.probe({ ...intent, terminalBankId: "9" })).rejects.toThrow("CORRELATION_MISMATCH");
});

test("whoever leaves the shop leaves no line to its terminals open", async () => {
  const { endpoint } = (await shop("sadad")).intent;
  const transport = createBankTerminalTransport();
  const connect = () => transport.connect(endpoint, { timeoutMs: 20_000 });
  // This connection is deliberately left open, so that `closeAll` has something to close.
  // Afterwards the transport also refuses new connections.
  await connect();
  expect(await transport.confirmQuiescence()).toBe(false);
  await transport.closeAll();
  expect(await transport.confirmQuiescence()).toBe(true);
  await expect(connect()).rejects.toThrow("BANK_TERMINAL_RUNTIME_CLOSED");
});
