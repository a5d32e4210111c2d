/*
 * Runs the phone's protocol adapters against the simulated terminals and checks outcomes, errors
 * and exact bytes. `exchange` joins the two sides: what the adapter writes goes to the terminal's
 * conversation, and what the terminal sends lands in an array that the adapter reads from. The
 * tests vary one `Line` setting at a time, such as the card result, the chunk size or the moment
 * the connection ends. Encoders and decoders are also tested directly, without an exchange.
 */
import type {
  ProbeIdentity,
  ProtocolContext,
  TerminalObservation,
  TerminalOperation,
} from "@/domain/terminals/adapter";
import { asciiBytes, asciiText, joinBytes } from "@/domain/terminals/bytes";
import type { TerminalPaymentIntent } from "@/domain/terminals/intent";
import { encodeNovinMessage, encodeNovinPurchase, NovinFrameDecoder } from "@/domain/terminals/novin";
import { bankTerminalProtocols, profileStatuses } from "@/domain/terminals/protocols";
import {
  encodeSadadFrame,
  encodeSadadPurchase,
  SADAD_RESPONSE,
  SadadFrameDecoder,
} from "@/domain/terminals/sadad";
import type { CardResult, CardTerminal, Conversation } from "./card-terminal";
import { encodeNovinResponse, novinConversation } from "./novin-terminal";
import { encodeSadadResponse, sadadConversation } from "./sadad-terminal";

/**
 * The terminal answers with these values and `intentFor` expects the same ones, so an exchange
 * matches unless a test changes one side.
 */
const identity = { terminalId: "12345678", merchantId: "M1", host: "192.168.1.20", port: 8888 };
const intentFor = (provider: string): TerminalPaymentIntent => ({
  attemptId: "attempt-1",
  checkoutId: "checkout-1",
  paymentPartId: "part-1",
  terminalId: "terminal-1",
  terminalRevision: 1,
  terminalBankId: "12345678",
  profileId: provider === "sadad" ? "sadad-pcpos-1.6" : "novin-pcpos-5",
  endpoint: { host: identity.host, port: identity.port },
  executorId: "phone-1",
  amountRial: 120000,
  currency: "IRR",
  requestReference: "ABC",
});
/**
 * The amount must equal the one in `intentFor`, or the adapter reports a mismatch instead of a
 * success.
 */
const approval: CardResult = {
  amountRial: 120000,
  responseCode: "00",
  rrn: "777",
  traceNumber: "42",
  cardNumber: "6037990000001234",
};
const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString("hex");

type Line = {
  provider?: string;
  operation?: TerminalOperation;
  intent?: Partial<TerminalPaymentIntent>;
  /**
   * Null means that the terminal ends without a result. Leaving it out means `approval`.
   */
  result?: CardResult | null;
  /** The maximum number of bytes that one read returns. */
  chunk?: number;
  /** The number of bytes after which the terminal closes the connection. */
  closesAfter?: number;
  /**
   * The phone asks to cancel while the terminal waits for the card.
   */
  cancels?: boolean;
  /**
   * Bytes that replace the terminal's final answer. Acknowledgements are still sent as usual.
   */
  answer?: Uint8Array;
};

/** Runs an operation of a protocol adapter against a simulated terminal in memory, without a network. */
async function exchange({ provider = "sadad", operation = "PURCHASE", result = approval, ...line }: Line) {
  // The promise below replaces this function at once, because a promise runs its callback
  // synchronously.
  let cancel = () => {};
  const cancelled = new Promise<void>((resolve) => {
    cancel = resolve;
  });
  // Does nothing until `takeCard` starts to wait, so a cancel frame outside that wait has no
  // effect.
  let endWaiting = () => {};
  // Bytes that the terminal sent and the phone has not read yet.
  const stream: number[] = [];
  const waiting: (() => void)[] = [];
  /** The phase of each message that the phone sent, and "report" for each observation that it reported, in order. */
  const written: string[] = [];
  const reported: TerminalObservation[] = [];
  const identities: ProbeIdentity[] = [];
  const send = async (bytes: Uint8Array) => {
    stream.push(...bytes);
    // `splice(0)` empties the list while it hands over the sleeping readers, so each is woken
    // once.
    for (const wake of waiting.splice(0)) wake();
  };
  const terminal: CardTerminal = {
    identity,
    send,
    answer: (bytes) => send(line.answer ?? bytes),
    takeCard: async () => {
      if (line.cancels) {
        // The timer fires only after the current code has finished, so `endWaiting` is already set
        // when the phone learns of the cancel. The wait then ends through `terminal.cancel`, and
        // `result` decides whether the card was charged anyway.
        setTimeout(cancel);
        await new Promise<void>((resolve) => {
          endWaiting = resolve;
        });
      }
      return result ?? undefined;
    },
    cancel: () => endWaiting(),
  };
  const receive: Conversation =
    provider === "sadad" ? sadadConversation(terminal) : novinConversation(terminal);
  const intent = { ...intentFor(provider), ...line.intent };
  let read = 0;
  const context: ProtocolContext = {
    configuration: intent,
    intent,
    runtime: { businessId: "shop-1", platform: "android" },
    read: async () => {
      // Null stands for a closed connection. The limit below never reads past `closesAfter`, so
      // the count meets it exactly.
      if (read === line.closesAfter) return null;
      // This is a loop because the stream has to be checked again after each wake-up.
      while (stream.length === 0) await new Promise<void>((resolve) => waiting.push(resolve));
      const most = Math.min(line.chunk ?? 4096, (line.closesAfter ?? 4096) - read);
      const bytes = Uint8Array.from(stream.splice(0, most));
      read += bytes.length;
      return bytes;
    },
    write: async (phase, bytes) => {
      written.push(phase);
      // Not awaited, because a purchase settles only after the card is taken. Waiting here would
      // keep the adapter from reading or sending a cancel in the meantime.
      receive(bytes);
    },
    report: async (observation) => {
      written.push("report");
      reported.push(observation);
    },
    // A cancel reaches the adapter only through `waitForCancellation`.
    isCancellationRequested: async () => false,
    waitForCancellation: () => cancelled,
    reportProbe: (proved) => identities.push(proved),
  };
  const adapter = bankTerminalProtocols.find((candidate) => candidate.provider === provider);
  const outcome = await adapter?.execute(operation, context);
  return { outcome, written, reported, identities };
}

test("frames have exactly the bytes that the terminals know", () => {
  // The three digits after the start byte count everything that follows them. With seven bytes of
  // data that is 013: version 3, type 1, data 7, end byte 1 and checksum 1. The checksum is the
  // XOR of all bytes between the start byte and itself.
  const frame = (version: string, packetType: number, data = "") =>
    hex(encodeSadadFrame({ version, packetType, data: asciiBytes(data) }));
  expect(frame("000", 0xf1)).toBe("02303036303030f103f4");
  expect(frame("000", 0x06)).toBe("02303036303030060303");
  expect(frame("000", 0x04)).toBe("02303036303030040301");
  expect(frame("002", 0x19, "0005000")).toBe("023031333030321930303035303030032f");
  // The amount takes 13 bytes, so the six digits of 120000 are followed by seven zero bytes. Near
  // the end, 303033 is the length 003 of the reference ABC.
  expect(hex(encodeSadadPurchase(intentFor("sadad")))).toBe(
    `0230353030303019313230303030${"00".repeat(7)}${"20".repeat(14)}3032303030303030303010303033414243037d`,
  );
  // Lengths nest: 0054 counts the whole RQ field, and its 049 counts the five fields inside, 11 +
  // 11 + 8 + 13 + 6 bytes.
  expect(asciiText(encodeNovinPurchase(intentFor("novin")))).toBe(
    "0054RQ049PR006000000AM006120000CU003364TL00812345678PD0011",
  );
  expect(
    asciiText(
      encodeNovinMessage("RQ", [
        ["GT", "1"],
        ["PD", "1"],
      ]),
    ),
  ).toBe("0017RQ012GT0011PD0011");
});

describe.each(["sadad", "novin"])("a %s purchase", (provider) => {
  // The sizes cover an answer in one piece, one byte at a time, and cuts in the middle of fields.
  test.each([4096, 1, 7])("is approved when the answer comes in pieces of %i bytes", async (chunk) => {
    const { outcome, reported } = await exchange({ provider, chunk });
    expect(outcome).toMatchObject({
      state: "SUCCEEDED",
      receipt: { amountRial: 120000, rrn: "777", traceNumber: "42", maskedPan: "************1234" },
    });
    // The outcome is reported exactly once, and it is the same one that `execute` returns.
    expect(reported).toEqual([outcome]);
  });

  test.each(["************1234", "603799XXXXXX1234", "603799------1234"])(
    "keeps the last four digits of %s",
    async (cardNumber) => {
      const { outcome } = await exchange({ provider, result: { ...approval, cardNumber } });
      expect(outcome).toMatchObject({ receipt: { maskedPan: "************1234" } });
    },
  );

  // These cases must reject rather than return a state, because the answer says nothing reliable
  // about this purchase. Even a refusal has to name the right amount. The last case has 14 digits,
  // one more than the Sadad amount field holds.
  test.each<[string, Line, string]>([
    ["an answer for another amount", { result: { ...approval, amountRial: 120001 } }, "CORRELATION_MISMATCH"],
    [
      "a refusal for another amount",
      { result: { amountRial: 5, responseCode: "51" } },
      "CORRELATION_MISMATCH",
    ],
    ["an answer of another terminal", { intent: { terminalBankId: "87654321" } }, "CORRELATION_MISMATCH"],
    [
      "an approval without a reference number",
      { result: { ...approval, rrn: undefined } },
      "INVALID_RECEIPT",
    ],
    ["a response code that is none", { result: { ...approval, responseCode: "0" } }, "PROTOCOL_VIOLATION"],
    ["an amount too long for the request", { intent: { amountRial: 12345678901234 } }, "INVALID_INTENT"],
  ])("does not take %s for its outcome", async (_, line, code) => {
    await expect(exchange({ provider, ...line })).rejects.toMatchObject({ code });
  });
});

// The same missing result ends differently: the Sadad terminal sends only an end frame, which
// leaves the outcome unknown, while the Novin terminal answers with code 99. Code 05 comes with
// full approval data and still must not produce a receipt.
test.each<[string, string, CardResult | null, object]>([
  [
    "sadad",
    "a refusal",
    { amountRial: 120000, responseCode: "51" },
    { state: "DECLINED", responseCode: "51" },
  ],
  ["sadad", "the end without a result", null, { state: "UNKNOWN" }],
  [
    "novin",
    "a refusal",
    { amountRial: 120000, responseCode: "51" },
    { state: "DECLINED", responseCode: "51" },
  ],
  ["novin", "the customer's cancel", null, { state: "CANCELLED", responseCode: "99" }],
  ["novin", "a code that nobody knows", { ...approval, responseCode: "05" }, { state: "UNKNOWN" }],
])("%s: %s", async (provider, _, result, expected) => {
  const { outcome } = await exchange({ provider, result });
  expect(outcome).toMatchObject(expected);
  expect(outcome).not.toHaveProperty("receipt");
});

test("the terminal hears that its answer arrived only when the phone has kept it", async () => {
  const { written } = await exchange({});
  // The second handshake follows the report, so the terminal gets its confirmation only after the
  // outcome was handed over.
  expect(written).toEqual(["HANDSHAKE", "PURCHASE", "report", "HANDSHAKE"]);
});

test.each<[string, CardResult | null, string]>([
  ["gives up", null, "UNKNOWN"],
  ["has charged the card already", approval, "SUCCEEDED"],
])("a cancel is sent once and the answer still counts when the terminal %s", async (_, result, state) => {
  // Reading one byte at a time gives the adapter many reads after the cancel request, whose
  // promise stays resolved. A cancel frame for each of them would fail the count below.
  const { outcome, written } = await exchange({ result, cancels: true, chunk: 1 });
  expect(outcome?.state).toBe(state);
  expect(written.filter((phase) => phase === "CANCEL")).toHaveLength(1);
});

// Each Sadad acknowledgement is 10 bytes, so 20 bytes end right after the two acknowledgements,
// between frames, and 25 bytes end inside the response. Three bytes do not even complete Novin's
// length.
test.each<[string, Line, string]>([
  ["sadad", { closesAfter: 20 }, "TRANSPORT_FAILURE"],
  ["sadad", { closesAfter: 25 }, "PROTOCOL_VIOLATION"],
  ["novin", { closesAfter: 3 }, "TRANSPORT_FAILURE"],
])("%s: a stream that ends early is a failure: %j", async (provider, line, code) => {
  await expect(exchange({ provider, ...line })).rejects.toMatchObject({ code });
});

const sadadAnswer = encodeSadadResponse(approval, identity);
const novinAnswer = encodeNovinResponse(approval, identity);
/**
 * `with` returns a copy, so the shared answers stay intact for the other cases.
 */
const changed = (bytes: Uint8Array, at: number, value: number) => bytes.with(at, value);
// Each case breaks one rule. Length 005 is below the minimum of 6 for a frame without data. Byte
// 12 lies in the response code, so the checksum no longer fits. The short response is a valid
// frame with 192 bytes of data instead of 274.
test.each<[string, string, Uint8Array]>([
  ["sadad", "no start byte", changed(sadadAnswer, 0, 0)],
  ["sadad", "an impossible length", joinBytes(asciiBytes("\x02005"), sadadAnswer.subarray(4))],
  ["sadad", "a changed digit", changed(sadadAnswer, 12, 0x39)],
  [
    "sadad",
    "a short response",
    encodeSadadFrame({ version: "000", packetType: SADAD_RESPONSE, data: sadadAnswer.subarray(8, 200) }),
  ],
  ["novin", "a length without digits", changed(novinAnswer, 0, 0x41)],
  ["novin", "a byte too many", joinBytes(novinAnswer, asciiBytes("0"))],
  [
    "novin",
    "a field twice",
    encodeNovinMessage("RS", [
      ["RS", "00"],
      ["PD", "1"],
      ["PD", "1"],
    ]),
  ],
  ["novin", "a missing echo", encodeNovinMessage("RS", [["RS", "00"]])],
])("%s: an answer with %s is refused", async (provider, _, answer) => {
  await expect(exchange({ provider, answer })).rejects.toMatchObject({ code: "PROTOCOL_VIOLATION" });
});

test("a probe proves which terminal answers, and notices another one", async () => {
  // Only Sadad's device information names the merchant, so the Novin identity below has no
  // merchant number.
  const sadad = await exchange({ operation: "PROBE", chunk: 1 });
  expect(sadad.identities).toEqual([
    { terminalBankId: "12345678", merchantBankId: "M1", source: "SADAD_DEVICE_INFO_V002" },
  ]);
  const novin = await exchange({ provider: "novin", operation: "PROBE" });
  expect(novin.identities).toEqual([{ terminalBankId: "12345678", source: "NOVIN_TERMINAL_NUMBER" }]);
  // Only the port differs. The terminal still reports 8888, which is enough for a mismatch.
  const elsewhere = { endpoint: { host: identity.host, port: 8889 } };
  await expect(exchange({ operation: "PROBE", intent: elsewhere })).rejects.toMatchObject({
    code: "CORRELATION_MISMATCH",
  });
});

test("frames that arrive together are told apart, and a half one is noticed", () => {
  const decoder = new SadadFrameDecoder();
  // Two whole frames come out, and the nine bytes of the third stay in the decoder, where `finish`
  // finds them.
  expect(decoder.push(joinBytes(sadadAnswer, sadadAnswer, sadadAnswer.subarray(0, 9)))).toHaveLength(2);
  expect(() => decoder.finish()).toThrow("PROTOCOL_VIOLATION");
  const novin = new NovinFrameDecoder();
  expect(novin.push(novinAnswer.subarray(0, 30))).toBeUndefined();
  // The seven fields are those that `encodeNovinResponse` writes for an approval with all values
  // present.
  expect(novin.push(novinAnswer.subarray(30))?.size).toBe(7);
});

test("a protocol without its adapter cannot take purchases", () => {
  // The slice leaves only the first adapter installed, yet both profiles are still listed.
  const [sadad, novin] = profileStatuses(bankTerminalProtocols.slice(0, 1));
  expect([sadad.purchaseAvailable, novin.purchaseAvailable]).toEqual([true, false]);
  expect(novin.blockers).toContain("Native protocol adapter is not installed");
});
