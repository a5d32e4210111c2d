/*
 * Speaks the Novin wire protocol: it encodes a purchase or an inquiry, sends it, and turns the
 * single response into an observation or a probe report. Messages are nested tag-length-value
 * lists behind a four-digit length. Control runs from the adapter's `execute` to `purchase` or
 * `probe`, which write one request and then read chunks until the frame decoder returns the
 * fields. Malformed input throws, and so does an answer that doesn't fit the payment, so neither
 * is reported as a result.
 */
import type {
  ProtocolContext,
  TerminalObservation,
  TerminalOperation,
  TerminalProtocolAdapter,
  TerminalRuntimeInfo,
} from "./adapter";
import { cardOnReceipt } from "./attempt";
import { asciiBytes, asciiText, joinBytes } from "./bytes";
import {
  ensure,
  type TerminalConfiguration,
  TerminalPaymentError,
  type TerminalPaymentIntent,
} from "./intent";
import { novinPcPosProfile } from "./profiles";

export type NovinTlvItem = { tag: string; value: Uint8Array };

/**
 * Limits a whole list of items, whereas the three length digits limit one value to 999 bytes.
 */
const MAX_LIST_LENGTH = 65536;
const MAX_VALUE_LENGTH = 999;
const ITEM_HEADER_LENGTH = 5; // two tag characters and three length digits
/**
 * A body is one outer item, so it has at most 1004 bytes, and a frame with its header at most
 * 1008.
 */
const MAX_BODY_LENGTH = MAX_VALUE_LENGTH + ITEM_HEADER_LENGTH;
const FRAME_HEADER_LENGTH = 4;

const isTag = (tag: string) => /^[A-Z][A-Z0-9]$/.test(tag);
const isTerminalNumber = (text: string) => /^\d{8}$/.test(text);

/**
 * Each item is its tag, its value's length in three digits, and the value: "AM" with "1000"
 * becomes "AM0041000". All items are checked before any bytes are joined.
 */
export function encodeNovinTlv(items: readonly NovinTlvItem[]) {
  let length = 0;
  for (const { tag, value } of items) {
    ensure(isTag(tag) && value.length <= MAX_VALUE_LENGTH);
    length += ITEM_HEADER_LENGTH + value.length;
  }
  ensure(length <= MAX_LIST_LENGTH);
  return joinBytes(
    ...items.flatMap(({ tag, value }) => [asciiBytes(tag + String(value.length).padStart(3, "0")), value]),
  );
}

/**
 * Reads items until no bytes remain, so a cut-off header or value throws instead of being dropped.
 * Empty input gives an empty list, and repeated tags are kept; the caller must deal with both.
 */
export function decodeNovinTlv(bytes: Uint8Array) {
  ensure(bytes.length <= MAX_LIST_LENGTH);
  const items: NovinTlvItem[] = [];
  let rest = bytes;
  while (rest.length > 0) {
    ensure(rest.length >= ITEM_HEADER_LENGTH);
    const tag = asciiText(rest.subarray(0, 2));
    const length = asciiText(rest.subarray(2, ITEM_HEADER_LENGTH));
    ensure(isTag(tag) && /^\d{3}$/.test(length));
    const end = ITEM_HEADER_LENGTH + Number(length);
    ensure(end <= rest.length);
    // `slice` copies the value, so it doesn't depend on the input buffer, while `subarray` below
    // only moves the view forward.
    items.push({ tag, value: rest.slice(ITEM_HEADER_LENGTH, end) });
    rest = rest.subarray(end);
  }
  return items;
}

/** Encodes a message: its length in four digits, then one item that contains all fields. */
export function encodeNovinMessage(kind: "RQ" | "RS", fields: readonly (readonly [string, string])[]) {
  const items = fields.map(([tag, text]) => ({ tag, value: asciiBytes(text) }));
  const body = encodeNovinTlv([{ tag: kind, value: encodeNovinTlv(items) }]);
  return joinBytes(asciiBytes(String(body.length).padStart(4, "0")), body);
}

/**
 * For 1000 rials on terminal 12345678, the fields take 11 + 9 + 8 + 13 + 6 = 47 bytes. The message
 * is "0052RQ047PR006000000AM0041000CU003364TL00812345678PD0011", where 52 is 47 plus the outer
 * item's header.
 */
export function encodeNovinPurchase(intent: TerminalPaymentIntent) {
  const { amountRial, terminalBankId } = intent;
  // At most twelve digits, the same limit that `observation` applies to the amount in a response.
  const isPayable = Number.isSafeInteger(amountRial) && amountRial > 0 && String(amountRial).length <= 12;
  ensure(isPayable && intent.currency === "IRR", "INVALID_INTENT");
  ensure(terminalBankId === undefined || isTerminalNumber(terminalBankId), "INVALID_CONFIGURATION");
  return encodeNovinMessage("RQ", [
    ["PR", "000000"],
    ["AM", String(amountRial)],
    ["CU", "364"],
    ...(terminalBankId === undefined ? [] : [["TL", terminalBankId] as const]),
    ["PD", "1"],
  ]);
}

type Fields = ReadonlyMap<string, Uint8Array>;

/** Assembles the only response of a connection from its chunks. Any further bytes are an error. */
export class NovinFrameDecoder {
  private held: Uint8Array = new Uint8Array();
  private isComplete = false;

  /**
   * Returns undefined until the frame is complete, then its fields once. The size is checked
   * before joining, so a peer can't make the buffer grow beyond one frame.
   */
  push(chunk: Uint8Array): Fields | undefined {
    ensure(!this.isComplete && this.held.length + chunk.length <= FRAME_HEADER_LENGTH + MAX_BODY_LENGTH);
    this.held = joinBytes(this.held, chunk);
    if (this.held.length < FRAME_HEADER_LENGTH) return;
    const header = asciiText(this.held.subarray(0, FRAME_HEADER_LENGTH));
    const length = Number(header);
    // Not a number in the header gives NaN, which the pattern check rejects. A body shorter than
    // five bytes couldn't hold even an empty outer item.
    ensure(/^\d{4}$/.test(header) && length >= ITEM_HEADER_LENGTH && length <= MAX_BODY_LENGTH);
    // Bytes beyond the announced length fail at once, even if they arrive in the same chunk as the
    // end of the frame.
    ensure(this.held.length <= length + FRAME_HEADER_LENGTH);
    if (this.held.length < length + FRAME_HEADER_LENGTH) return;

    const [response, ...others] = decodeNovinTlv(this.held.subarray(FRAME_HEADER_LENGTH));
    ensure(response.tag === "RS" && others.length === 0);
    const items = decodeNovinTlv(response.value);
    const fields = new Map(items.map(({ tag, value }) => [tag, value]));
    // The map keeps one value per tag, so a smaller size reveals a repeated tag, whose meaning
    // would be ambiguous.
    ensure(fields.size === items.length);
    this.isComplete = true;
    this.held = new Uint8Array();
    return fields;
  }
}

/**
 * Returns undefined only for an absent field. An empty one gives "", because an empty byte array
 * is still truthy. Anything but printable ASCII throws.
 */
function readField(fields: Fields, tag: string) {
  const value = fields.get(tag);
  if (!value) return;
  const text = asciiText(value);
  ensure(/^[\x20-\x7e]*$/.test(text));
  return text;
}

/**
 * Inside the response, "RS" is also the tag of the response code. An absent code becomes "" and
 * fails the two-digit check.
 */
function readResponseCode(fields: Fields) {
  const responseCode = readField(fields, "RS") ?? "";
  ensure(/^\d{2}$/.test(responseCode) && readField(fields, "PD") === "1");
  return responseCode;
}

/**
 * A code that no list contains stays "UNKNOWN" instead of passing for a decline, since the money
 * may have moved.
 */
function stateOf(responseCode: string) {
  const { approvedCodes, cancelledCodes, declineCodes } = novinPcPosProfile.evidencePolicy;
  if (approvedCodes.includes(responseCode)) return "SUCCEEDED";
  if (cancelledCodes.includes(responseCode)) return "CANCELLED";
  return declineCodes.includes(responseCode) ? "DECLINED" : "UNKNOWN";
}

/**
 * Checks that the response fits the intent before looking at the outcome, and demands full receipt
 * details only for a success.
 */
export function observation(fields: Fields, intent: TerminalPaymentIntent): TerminalObservation {
  const responseCode = readResponseCode(fields);
  const terminalBankId = readField(fields, "TM");
  const amount = readField(fields, "AM");
  const { amountRial, requestReference } = intent;

  // A response to another purchase proves nothing about this one. Even a decline must not mark this one as declined.
  const isSameTerminal =
    intent.terminalBankId === undefined ||
    terminalBankId === undefined ||
    terminalBankId === intent.terminalBankId;
  // Compared as numbers, so "000000001000" matches 1000. An amount that is present but empty is a
  // mismatch.
  const isSameAmount = amount === undefined || (/^\d{1,12}$/.test(amount) && Number(amount) === amountRial);
  ensure(isSameTerminal && isSameAmount, "CORRELATION_MISMATCH");

  // If the terminal doesn't name itself, the configured number stands in. That is enough for a
  // decline, but a receipt below needs the number from the response itself.
  const answeredBy = terminalBankId ?? intent.terminalBankId;
  const result: TerminalObservation = {
    state: stateOf(responseCode),
    attemptId: intent.attemptId,
    ...(answeredBy !== undefined && { terminalBankId: answeredBy }),
    amountRial,
    requestReference,
    correlation: "ACTIVE_PURCHASE",
    responseCode,
  };
  if (result.state !== "SUCCEEDED") return result;

  const rrn = readField(fields, "RN") ?? "";
  const traceNumber = readField(fields, "TR") ?? "";
  const isReceipt =
    isTerminalNumber(terminalBankId ?? "") &&
    amount !== undefined &&
    /^\d{1,12}$/.test(rrn) &&
    /^\d{1,6}$/.test(traceNumber);
  // The pattern check already rules out undefined; repeating it lets the compiler narrow
  // `terminalBankId` to a string.
  ensure(isReceipt && terminalBankId !== undefined, "INVALID_RECEIPT");
  return {
    ...result,
    receipt: {
      terminalBankId,
      amountRial,
      rrn,
      traceNumber,
      requestReference,
      ...cardOnReceipt(readField(fields, "PN") ?? ""),
    },
  };
}

async function readResponse(context: ProtocolContext) {
  const decoder = new NovinFrameDecoder();
  while (true) {
    const chunk = await context.read();
    // No chunk means that the connection ended before the frame was complete, so there is no
    // outcome to return.
    if (!chunk) throw new TerminalPaymentError("TRANSPORT_FAILURE");
    const fields = decoder.push(chunk);
    if (fields) return fields;
  }
}

async function probe(context: ProtocolContext) {
  const request = encodeNovinMessage("RQ", [
    ["GT", "1"],
    ["PD", "1"],
  ]);
  await context.write("INQUIRE", request);
  const fields = await readResponse(context);
  const responseCode = readResponseCode(fields);
  const terminalBankId = readField(fields, "TM") ?? "";
  ensure(responseCode === "00" && isTerminalNumber(terminalBankId));
  const expected = context.configuration.terminalBankId;
  // Another terminal may answer at the same address. It must not be reported as the configured
  // one, so this check precedes the report.
  ensure(expected === undefined || terminalBankId === expected, "CORRELATION_MISMATCH");
  context.reportProbe?.({ terminalBankId, source: "NOVIN_TERMINAL_NUMBER" });
}

async function purchase(context: ProtocolContext) {
  const { intent } = context;
  if (!intent) throw new TerminalPaymentError("INVALID_INTENT");
  // The request is encoded before `write` is called, so an invalid intent throws with nothing
  // sent.
  await context.write("PURCHASE", encodeNovinPurchase(intent));
  const result = observation(await readResponse(context), intent);
  // The report is awaited before returning, so a failure to report makes the purchase fail instead
  // of passing unnoticed.
  await context.report(result);
  return result;
}

export async function executeNovinWireProtocol(
  operation: TerminalOperation,
  context: ProtocolContext,
): Promise<TerminalObservation | undefined> {
  if (operation === "PURCHASE") return purchase(context);
  // Other operations are refused before anything is written. A probe returns undefined, as its
  // result goes through `reportProbe`.
  if (operation !== "PROBE") throw new TerminalPaymentError("PROFILE_UNAVAILABLE");
  await probe(context);
}

export class NovinProtocolAdapter implements TerminalProtocolAdapter {
  readonly id = novinPcPosProfile.id;
  readonly provider = novinPcPosProfile.provider;
  readonly capabilities = novinPcPosProfile.capabilities;

  /**
   * Refuses a purchase without a business in the runtime, for another profile, or with a terminal
   * number that isn't eight digits. A missing terminal number is allowed.
   */
  assertPurchaseAllowed(configuration: TerminalConfiguration, runtime?: TerminalRuntimeInfo) {
    const { terminalBankId } = configuration;
    const isAllowed =
      Boolean(runtime?.businessId) &&
      configuration.profileId === this.id &&
      (terminalBankId === undefined || isTerminalNumber(terminalBankId));
    ensure(isAllowed, "INVALID_CONFIGURATION");
  }

  async execute(operation: TerminalOperation, context: ProtocolContext) {
    // Only purchases pass this check, and it comes before any traffic. Calling
    // `executeNovinWireProtocol` directly bypasses it.
    if (operation === "PURCHASE") this.assertPurchaseAllowed(context.configuration, context.runtime);
    return executeNovinWireProtocol(operation, context);
  }
}
