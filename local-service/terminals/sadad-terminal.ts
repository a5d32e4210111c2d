/*
 * Plays the terminal's side of a Sadad conversation. A decoder turns incoming chunks into frames,
 * and `receive` picks the reply by packet type: an acknowledgement, a purchase, device information
 * or a cancel. A purchase is acknowledged first and answered once `takeCard` settles, which a
 * cancel frame can bring about earlier.
 */
import { asciiBytes, asciiText, joinBytes } from "@/domain/terminals/bytes";
import {
  encodeSadadFrame,
  SADAD_ACK,
  SADAD_EOT,
  SADAD_HANDSHAKE,
  SADAD_REQUEST,
  SADAD_RESPONSE,
  type SadadFrame,
  SadadFrameDecoder,
} from "@/domain/terminals/sadad";
import type { CardResult, CardTerminal, Conversation } from "./card-terminal";

const frame = (packetType: number, version = "000", data = new Uint8Array()) =>
  encodeSadadFrame({ version, packetType, data });

const malformed = (what: string) => new Error(`The phone sent a malformed ${what}`);

/** Reads the amount and reference of a purchase request. Throws if the request is malformed. */
function readSadadPurchase(data: Uint8Array) {
  const text = asciiText(data);
  const amount = text.slice(0, 13).replace(/\0+$/, "");
  const flags = data[37];
  // The reference starts at byte 41 and its length is in the three digits before it: 003 gives an
  // end of 44. Without digits this is NaN, which fails both length checks below.
  const referenceEnd = 41 + Number(text.slice(38, 41));
  const isWellFormed =
    /^[1-9]\d*$/.test(amount) &&
    text.slice(13, 37) === `${" ".repeat(14)}0200000000` &&
    (flags === 0x10 ? text.length === referenceEnd : flags === 0x90 && text.length > referenceEnd + 3);
  if (!isWellFormed) throw malformed("purchase");
  return { amountRial: Number(amount), requestReference: text.slice(41, referenceEnd) };
}

/** Encodes text with two bytes per character, padded with zeros to `units` characters. */
function wide(text: string, units: number) {
  // Characters beyond `units` are dropped, because writes past the end of a typed array are
  // ignored. "51" in four units becomes 35 00 31 00 and four zero bytes.
  const bytes = new Uint8Array(units * 2);
  for (let at = 0; at < text.length; at++) bytes[at * 2] = text.charCodeAt(at);
  return bytes;
}

export function encodeSadadResponse(result: CardResult, identity: CardTerminal["identity"]) {
  // Fields are found by position alone, so a missing value still fills its width. The widths add
  // up to 137 characters, or 274 bytes.
  const data = joinBytes(
    wide(result.responseCode, 4),
    wide(String(result.amountRial), 13),
    wide(result.cardNumber ?? "", 17),
    wide("000000", 7),
    wide(result.traceNumber ?? "", 7),
    wide("", 14),
    wide(result.rrn ?? "", 13),
    wide("", 7),
    wide(identity.terminalId, 9),
    wide(identity.merchantId, 16),
    wide("", 30),
  );
  return frame(SADAD_RESPONSE, "000", data);
}

function deviceInformation({ host, port, terminalId, merchantId }: CardTerminal["identity"]) {
  const items = ["SADAD PCPOS", "1", host, port, terminalId, merchantId].join(":");
  // The three digits give the length of the list: 43 characters are written as 043.
  return frame(SADAD_RESPONSE, "002", asciiBytes(`0006${String(items.length).padStart(3, "0")}${items}`));
}

export function sadadConversation(terminal: CardTerminal): Conversation {
  // Lives as long as the conversation, so a frame may be spread over several chunks.
  const decoder = new SadadFrameDecoder();

  async function purchase({ data }: SadadFrame) {
    const { amountRial, requestReference } = readSadadPurchase(data);
    await terminal.send(frame(SADAD_ACK));
    const result = await terminal.takeCard(amountRial, requestReference);
    // Without a result the phone gets a bare end frame, which carries no reason.
    await terminal.answer(result ? encodeSadadResponse(result, terminal.identity) : frame(SADAD_EOT));
  }

  async function receive(received: SadadFrame) {
    const { packetType, version } = received;
    // The order matters for requests: version 000 is a purchase, and any other version falls
    // through to device information. The phone's own acknowledgements need no reply.
    if (packetType === SADAD_HANDSHAKE) await terminal.send(frame(SADAD_ACK));
    else if (packetType === SADAD_EOT) terminal.cancel();
    else if (packetType === SADAD_REQUEST && version === "000") await purchase(received);
    else if (packetType === SADAD_REQUEST) {
      await terminal.send(frame(SADAD_ACK, "002"));
      await terminal.answer(deviceInformation(terminal.identity));
    } else if (packetType !== SADAD_ACK) throw malformed("frame");
  }

  return async (chunk) => {
    // Process frames in parallel, because a cancel frame must take effect while a purchase still waits for the card.
    await Promise.all(decoder.push(chunk).map(receive));
  };
}
