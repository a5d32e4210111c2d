/*
 * Plays the terminal's side of a Novin conversation. Incoming chunks collect in a buffer until a
 * whole request is there, which is then answered either with the terminal number or with the
 * result of taking a card.
 */
import { asciiText, joinBytes } from "@/domain/terminals/bytes";
import { decodeNovinTlv, encodeNovinMessage } from "@/domain/terminals/novin";
import type { CardResult, CardTerminal, Conversation } from "./card-terminal";

const CANCELLED_BY_CUSTOMER = "99";

export function encodeNovinResponse(result: CardResult, { terminalId }: CardTerminal["identity"]) {
  // Fields without a value are left out of the message below, so a refusal carries no empty
  // receipt fields.
  const fields: [string, string | undefined][] = [
    ["RS", result.responseCode],
    ["PD", "1"],
    ["TM", terminalId],
    ["AM", String(result.amountRial)],
    ["RN", result.rrn],
    ["TR", result.traceNumber],
    ["PN", result.cardNumber],
  ];
  return encodeNovinMessage(
    "RS",
    fields.filter((field): field is [string, string] => field[1] !== undefined),
  );
}

function readRequest(frame: Uint8Array) {
  const [request] = decodeNovinTlv(frame.subarray(4));
  if (request.tag !== "RQ") throw new Error("The phone sent no request");
  return new Map(decodeNovinTlv(request.value).map(({ tag, value }) => [tag, asciiText(value)]));
}

export function novinConversation(terminal: CardTerminal): Conversation {
  let held: Uint8Array = new Uint8Array();
  return async (chunk) => {
    held = joinBytes(held, chunk);
    // The first four digits count the bytes after them: a request starting with 0017 is complete
    // at 21 bytes.
    if (held.length < 4 || held.length < Number(asciiText(held.subarray(0, 4))) + 4) return;
    const fields = readRequest(held);
    // The buffer is emptied before the wait for the card, so the next request starts clean.
    held = new Uint8Array();
    if (fields.has("GT")) {
      const identity = [
        ["RS", "00"],
        ["PD", "1"],
        ["TM", terminal.identity.terminalId],
      ] as const;
      return terminal.answer(encodeNovinMessage("RS", identity));
    }
    const amountRial = Number(fields.get("AM"));
    const result = await terminal.takeCard(amountRial);
    await terminal.answer(
      encodeNovinResponse(result ?? { amountRial, responseCode: CANCELLED_BY_CUSTOMER }, terminal.identity),
    );
  };
}
