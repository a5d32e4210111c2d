/*
 * Runs one exchange with a payment terminal over the channel in `ProtocolContext`: a purchase, or
 * a check that the device matches its configuration. `SadadProtocolAdapter` guards purchases and
 * hands over to `executeSadadWireProtocol`, which starts with a handshake and then follows the
 * branch for the operation. Incoming chunks pass through one `FrameReader` per operation, whose
 * decoder verifies a frame before its fields are read. A failed check throws, so an observation
 * comes only from a response that fits the intent, or is UNKNOWN when the terminal ends the
 * purchase.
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
import { sadadPcPosProfile } from "./profiles";

export const SADAD_HANDSHAKE = 0xf1;
export const SADAD_ACK = 0x06;
/**
 * Travels both ways: sent, it asks the terminal to cancel; received in place of a response, it
 * ends the purchase without a result.
 */
export const SADAD_EOT = 0x04;
export const SADAD_REQUEST = 0x19;
export const SADAD_RESPONSE = 0x1a;

const STX = 0x02;
const ETX = 0x03;
const HEADER_LENGTH = 4; // STX and three length digits
/**
 * The length field holds three digits and also counts six bytes besides the data, so 993 + 6 = 999
 * is the most it can express.
 */
const MAX_DATA_LENGTH = 993;

export type SadadFrame = { version: string; packetType: number; data: Uint8Array };

const noData = new Uint8Array();

const isVersion = (version: string) => version === "000" || version === "002";

/** Exclusive-or of everything between STX and the check byte. */
const checkByte = (bytes: Uint8Array) => bytes.reduce((check, byte) => check ^ byte, 0);

/**
 * Builds STX, length, version, packet type, data, ETX and check byte, in that order.
 */
export function encodeSadadFrame({ version, packetType, data }: SadadFrame) {
  ensure(isVersion(version));
  ensure(Number.isInteger(packetType) && packetType >= 0 && packetType <= 255);
  ensure(data.length <= MAX_DATA_LENGTH);
  // Counts the version (3), packet type, ETX and check byte besides the data, but not STX or the
  // length itself. A frame without data says "006" and is 10 bytes long.
  const length = String(data.length + 6).padStart(3, "0");
  const checked = joinBytes(
    asciiBytes(length + version),
    Uint8Array.of(packetType),
    data,
    Uint8Array.of(ETX),
  );
  return joinBytes(Uint8Array.of(STX), checked, Uint8Array.of(checkByte(checked)));
}

/**
 * Returns the size of the whole frame, STX and length digits included: "006" gives 10. Needs the
 * four header bytes, and rejects a bad header before more bytes are collected for it.
 */
function frameLength(header: Uint8Array) {
  const length = asciiText(header.subarray(1, HEADER_LENGTH));
  ensure(header[0] === STX && /^\d{3}$/.test(length) && Number(length) >= 6);
  return Number(length) + HEADER_LENGTH;
}

/**
 * Expects exactly one whole frame, as `push` cuts it. In a 10-byte frame `end` is 8: ETX is at 8,
 * the check byte at 9, and the data is empty.
 */
function decodeFrame(bytes: Uint8Array): SadadFrame {
  const version = asciiText(bytes.subarray(4, 7));
  const end = bytes.length - 2;
  ensure(isVersion(version));
  ensure(bytes[end] === ETX && bytes[end + 1] === checkByte(bytes.subarray(1, end + 1)));
  return { version, packetType: bytes[7], data: bytes.slice(8, end) };
}

/** Assembles frames from chunks of any size. */
export class SadadFrameDecoder {
  /**
   * The start of a frame that is not complete yet. Kept between calls, so one decoder must see all
   * chunks of a connection in order.
   */
  private held = noData;

  push(chunk: Uint8Array) {
    const frames: SadadFrame[] = [];
    let rest = chunk;
    while (rest.length > 0) {
      // Collects the four header bytes first, because only they tell how long the frame is. Taking
      // no more than `wanted` leaves the start of the next frame in `rest`.
      const wanted = this.held.length < HEADER_LENGTH ? HEADER_LENGTH : frameLength(this.held);
      const taken = rest.subarray(0, wanted - this.held.length);
      rest = rest.subarray(taken.length);
      this.held = joinBytes(this.held, taken);
      if (this.held.length >= HEADER_LENGTH && this.held.length === frameLength(this.held)) {
        frames.push(decodeFrame(this.held));
        this.held = noData;
      }
    }
    return frames;
  }

  /**
   * Call when the input ends: throws if it stopped in the middle of a frame.
   */
  finish() {
    ensure(this.held.length === 0);
  }
}

/** Prefixes a text with its length: the format of the reference and the app version in purchase requests. */
function lengthPrefixed(text: string) {
  // Spaces are refused too. "AB12" becomes "004AB12".
  ensure(/^[\x21-\x7e]{1,99}$/.test(text), "INVALID_INTENT");
  return asciiBytes(String(text.length).padStart(3, "0") + text);
}

export function encodeSadadPurchase(intent: TerminalPaymentIntent, applicationVersion?: string) {
  const { amountRial } = intent;
  ensure(Number.isSafeInteger(amountRial) && amountRial > 0, "INVALID_INTENT");
  const digits = String(amountRial);
  // A safe integer can have 16 digits, but the amount field has room for 13.
  ensure(digits.length <= 13, "INVALID_INTENT");
  const hasVersion = applicationVersion !== undefined;
  const data = joinBytes(
    asciiBytes(digits.padEnd(13, "\0")),
    asciiBytes(" ".repeat(14)),
    asciiBytes("0200000000"),
    Uint8Array.of(hasVersion ? 0x90 : 0x10),
    lengthPrefixed(intent.requestReference),
    hasVersion ? lengthPrefixed(applicationVersion) : noData,
  );
  return encodeSadadFrame({ version: "000", packetType: SADAD_REQUEST, data });
}

/** The position of each field in the purchase response: byte offset and number of two-byte characters. */
const responseFields = {
  responseCode: [0, 4],
  amount: [8, 13],
  cardNumber: [34, 17],
  fixed: [68, 7],
  traceNumber: [82, 7],
  rrn: [124, 13],
  terminalId: [164, 9],
  merchantId: [182, 16],
} as const;
const RESPONSE_LENGTH = 274;

/**
 * Reads two-byte characters, low byte first. The first zero character ends the text, and
 * everything after it in the field must be zero as well. Trailing spaces are dropped. The caller
 * must have checked the data length, since the offsets are not checked here.
 */
function readField(data: Uint8Array, field: keyof typeof responseFields) {
  const [offset, units] = responseFields[field];
  let text = "";
  let isFill = false;
  for (let at = offset; at < offset + units * 2; at += 2) {
    const unit = data[at] + data[at + 1] * 256;
    isFill ||= unit === 0;
    if (isFill) ensure(unit === 0);
    else {
      ensure(unit >= 32 && unit <= 126);
      text += String.fromCharCode(unit);
    }
  }
  return text.replace(/ +$/, "");
}

/**
 * Turns a purchase response into an observation: first the format, then whether it belongs to
 * `intent`, then the outcome. Throws if either of the first two checks fails.
 */
export function responseObservation(frame: SadadFrame, intent: TerminalPaymentIntent): TerminalObservation {
  const { data } = frame;
  ensure(frame.version === "000" && frame.packetType === SADAD_RESPONSE && data.length === RESPONSE_LENGTH);
  const responseCode = readField(data, "responseCode");
  const amount = readField(data, "amount");
  const fixed = readField(data, "fixed");
  const terminalBankId = readField(data, "terminalId");
  const merchantId = readField(data, "merchantId");
  ensure(/^\d{2}$/.test(responseCode) && /^\d{1,13}$/.test(amount) && fixed === "000000");

  // A response to another purchase proves nothing about this one. Even a decline must not mark this one as declined.
  ensure(Number(amount) === intent.amountRial, "CORRELATION_MISMATCH");
  ensure(
    intent.terminalBankId === undefined || terminalBankId === intent.terminalBankId,
    "CORRELATION_MISMATCH",
  );
  ensure(intent.merchantBankId === undefined || merchantId === intent.merchantBankId, "CORRELATION_MISMATCH");

  const observation: TerminalObservation = {
    state: responseCode === "00" ? "SUCCEEDED" : "DECLINED",
    attemptId: intent.attemptId,
    terminalBankId,
    amountRial: intent.amountRial,
    requestReference: intent.requestReference,
    correlation: "ACTIVE_PURCHASE",
    responseCode,
  };
  // Returns before the receipt fields are read, so a decline is accepted whatever they contain.
  if (observation.state === "DECLINED") return observation;

  const rrn = readField(data, "rrn");
  const traceNumber = readField(data, "traceNumber");
  // Stricter than the checks above: a success without a usable terminal id, RRN or trace number
  // throws instead of yielding an incomplete receipt.
  ensure(
    /^[A-Za-z0-9]{1,32}$/.test(terminalBankId) && /^\d{1,12}$/.test(rrn) && /^\d{1,6}$/.test(traceNumber),
    "INVALID_RECEIPT",
  );
  return {
    ...observation,
    receipt: {
      terminalBankId,
      amountRial: intent.amountRial,
      rrn,
      traceNumber,
      requestReference: intent.requestReference,
      ...cardOnReceipt(readField(data, "cardNumber")),
    },
  };
}

const isPrintable = (text: string) => /^[\x20-\x7e]*$/.test(text);
const isDeviceId = (text: string) => /^[A-Za-z0-9]{1,32}$/.test(text);

/**
 * Returns the ids of the terminal and the merchant. Throws if the response is invalid, or if the ids, the address or
 * the port differ from the settings.
 */
export function validateDeviceInfo(
  frame: SadadFrame,
  { configuration }: Pick<ProtocolContext, "configuration">,
) {
  ensure(frame.version === "002" && frame.packetType === SADAD_RESPONSE && frame.data.length >= 7);
  const text = asciiText(frame.data);
  const length = text.slice(4, 7);
  // The three digits after "0006" must equal the number of characters that follow them.
  ensure(text.startsWith("0006") && /^\d{3}$/.test(length) && Number(length) === text.length - 7);

  const items = text.slice(7).split(":");
  ensure(items.length >= 6);
  const name = items[0];
  // Counts from the end, so additional items in the middle do not shift these four.
  const [address, port, terminalBankId, merchantBankId] = items.slice(-4);
  ensure(name === "SADAD PCPOS" || name === "SADAD PC POS");
  ensure(
    isPrintable(address) && isPrintable(port) && isDeviceId(terminalBankId) && isDeviceId(merchantBankId),
  );

  const expected = configuration;
  const matches =
    (expected.terminalBankId === undefined || terminalBankId === expected.terminalBankId) &&
    address === expected.endpoint.host &&
    /^\d+$/.test(port.trim()) &&
    Number(port) === expected.endpoint.port &&
    (expected.merchantBankId === undefined || merchantBankId === expected.merchantBankId);
  ensure(matches, "CORRELATION_MISMATCH");
  return { terminalBankId, merchantBankId };
}

/** Reads the frames of one operation. If the user cancels during a "cancellable" wait, sends one cancel frame. */
class FrameReader {
  private readonly decoder = new SadadFrameDecoder();
  /**
   * Frames decoded but not yet asked for. One chunk may hold both an acknowledgement and the
   * response after it, so all steps of an operation must share one reader.
   */
  private readonly frames: SadadFrame[] = [];
  private isCancelSent = false;

  constructor(private readonly context: ProtocolContext) {}

  async next(wait: "plain" | "cancellable") {
    // A chunk may complete no frame, one or several, so this reads until at least one is there.
    while (this.frames.length === 0) {
      const chunk = await (wait === "plain" ? this.context.read() : this.readOrCancel());
      if (!chunk) {
        // A stream that ends inside a frame fails here; one that ends between frames is reported
        // as a transport failure.
        this.decoder.finish();
        throw new TerminalPaymentError("TRANSPORT_FAILURE");
      }
      this.frames.push(...this.decoder.push(chunk));
    }
    return this.frames.shift() as SadadFrame;
  }

  async acknowledgement(version: string, wait: "plain" | "cancellable") {
    const frame = await this.next(wait);
    ensure(frame.packetType === SADAD_ACK && frame.version === version && frame.data.length === 0);
  }

  private async readOrCancel() {
    // Starts the read once and returns the same promise after the race, so that cancelling neither
    // loses a chunk nor starts a second read.
    const chunk = this.context.read();
    if (!this.isCancelSent && this.context.waitForCancellation) {
      const isCancelled = await Promise.race([
        chunk.then(() => false),
        this.context.waitForCancellation().then(() => true),
      ]);
      if (isCancelled) {
        // Set before the write, so that later waits only read. Cancelling does not end the
        // purchase here: the terminal's next frames still decide the outcome.
        this.isCancelSent = true;
        // Prevents an unhandled rejection if the read fails during this write. `return chunk` still throws the error.
        chunk.catch(() => {});
        await this.context.write("CANCEL", control(SADAD_EOT));
      }
    }
    return chunk;
  }
}

/**
 * Builds a frame that consists of its packet type alone, for handshakes, acknowledgements and
 * cancelling.
 */
const control = (packetType: number) => encodeSadadFrame({ version: "000", packetType, data: noData });

async function probe(context: ProtocolContext, reader: FrameReader) {
  const request = encodeSadadFrame({
    version: "002",
    packetType: SADAD_REQUEST,
    data: asciiBytes("0005000"),
  });
  await context.write("INQUIRE", request);
  await reader.acknowledgement("002", "plain");
  // Throws on a device that does not match, so such a device is neither reported nor acknowledged.
  const identity = validateDeviceInfo(await reader.next("plain"), context);
  context.reportProbe?.({ ...identity, source: "SADAD_DEVICE_INFO_V002" });
  await context.write("HANDSHAKE", control(SADAD_ACK));
}

/**
 * Sends the purchase, waits for its acknowledgement and then for the result. The user can cancel
 * during both waits.
 */
async function purchase(context: ProtocolContext, reader: FrameReader, applicationVersion?: string) {
  const { intent } = context;
  if (!intent) throw new TerminalPaymentError("INVALID_INTENT");
  await context.write("PURCHASE", encodeSadadPurchase(intent, applicationVersion));
  await reader.acknowledgement("000", "cancellable");
  const frame = await reader.next("cancellable");
  if (frame.packetType === SADAD_EOT && frame.version === "000" && frame.data.length === 0) {
    // The terminal ended the purchase without a result: the card may or may not have been charged.
    return {
      state: "UNKNOWN",
      attemptId: intent.attemptId,
      ...(intent.terminalBankId !== undefined && { terminalBankId: intent.terminalBankId }),
      amountRial: intent.amountRial,
      requestReference: intent.requestReference,
      correlation: "ACTIVE_PURCHASE",
    } satisfies TerminalObservation;
  }
  const observation = responseObservation(frame, intent);
  // The report must finish before the acknowledgement is sent: if reporting fails, the terminal is
  // not told that its result arrived.
  await context.report(observation);
  await context.write("HANDSHAKE", control(SADAD_ACK));
  return observation;
}

export async function executeSadadWireProtocol(
  operation: TerminalOperation,
  context: ProtocolContext,
  applicationVersion?: string,
): Promise<TerminalObservation | undefined> {
  if (operation === "INQUIRE") throw new TerminalPaymentError("PROFILE_UNAVAILABLE");
  // Sends nothing: a running purchase is cancelled by its own `FrameReader`, through
  // `waitForCancellation`.
  if (operation === "CANCEL") return;
  const reader = new FrameReader(context);
  await context.write("HANDSHAKE", control(SADAD_HANDSHAKE));
  await reader.acknowledgement("000", "plain");
  if (operation === "PURCHASE") return purchase(context, reader, applicationVersion);
  // Reached by the operations not handled above; they yield no observation, and the identity goes
  // out through `reportProbe`.
  await probe(context, reader);
}

export class SadadProtocolAdapter implements TerminalProtocolAdapter {
  readonly id = sadadPcPosProfile.id;
  readonly provider = sadadPcPosProfile.provider;
  readonly capabilities;

  constructor(readonly options: { purchaseEnabled?: boolean; applicationVersion?: string } = {}) {
    // Purchases are on unless the option is exactly false. The option can only take capabilities
    // away: one that the profile lacks stays off.
    const isEnabled = options.purchaseEnabled !== false;
    const { capabilities } = sadadPcPosProfile;
    this.capabilities = Object.freeze({
      ...capabilities,
      purchase: capabilities.purchase && isEnabled,
      cancel: capabilities.cancel && isEnabled,
    });
  }

  /**
   * Throws unless purchases are enabled, the configuration uses this profile and the runtime names
   * a business.
   */
  assertPurchaseAllowed(configuration: TerminalConfiguration, runtime?: TerminalRuntimeInfo) {
    const isAllowed =
      this.capabilities.purchase && configuration.profileId === this.id && Boolean(runtime?.businessId);
    ensure(isAllowed, "PROFILE_UNAVAILABLE");
  }

  async execute(operation: TerminalOperation, context: ProtocolContext) {
    // Checked before the handshake, so a refused purchase sends nothing to the terminal.
    if (operation === "PURCHASE") this.assertPurchaseAllowed(context.configuration, context.runtime);
    return executeSadadWireProtocol(operation, context, this.options.applicationVersion);
  }
}
