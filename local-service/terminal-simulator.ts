import { type AddressInfo, createServer, type Socket } from "node:net";
import { setImmediate } from "node:timers";
import type { CardResult, CardTerminal } from "./terminals/card-terminal";
import { novinConversation } from "./terminals/novin-terminal";
import { sadadConversation } from "./terminals/sadad-terminal";

export type TerminalManners = {
  outcome?: "approve" | "decline" | "cancel";
  /** How long the customer takes to present the card. */
  delayMs?: number;
  answersTwice?: boolean;
  inSingleBytes?: boolean;
  /** The terminal closes a connection once it has sent this many bytes on it. */
  cutAfterBytes?: number;
  /** With `cutAfterBytes`: resets the connection instead of closing it, as when the terminal restarts. */
  cutsHard?: boolean;
  /** The first byte of the response is invalid. */
  garbles?: boolean;
  /** The response states this amount in rials, as if it belonged to another purchase. */
  answersForRial?: number;
};

/** A purchase as the bank's statement shows it. */
export type BankCharge = CardResult & { requestReference?: string; happenedAt: string };

const CARD_NUMBER = "6037990000001234";

const nextTurn = () => new Promise((resolve) => setImmediate(resolve));

/** Simulates a card terminal on the network, and the bank behind it. */
export class TerminalSimulator {
  manners: TerminalManners = {};
  readonly charges: BankCharge[] = [];
  private readonly connections = new Set<Socket>();
  /** Open connections, and received data that is still being processed. */
  private readonly underWay = new Set<Promise<unknown>>();
  private cancelWaiting?: () => void;
  private readonly server = createServer((socket) => this.converse(socket));

  constructor(
    readonly protocol: "sadad" | "novin",
    readonly identity: CardTerminal["identity"],
  ) {}

  /** Listens on localhost, on a free port unless one is given, and returns the port. */
  async start(port = 0) {
    await new Promise<void>((resolve) => this.server.listen(port, "127.0.0.1", resolve));
    const { port: listensOn } = this.server.address() as AddressInfo;
    this.identity.port ||= listensOn;
    return listensOn;
  }

  async stop() {
    for (const socket of this.connections) socket.destroy();
    await new Promise((resolve) => this.server.close(resolve));
  }

  /** Waits until all connections are closed and everything received has been processed. `charges` is then final. */
  async idle() {
    do {
      await nextTurn();
      await Promise.all(this.underWay);
    } while (this.underWay.size > 0);
  }

  private track(task: Promise<unknown>) {
    const tracked = task.finally(() => this.underWay.delete(tracked));
    this.underWay.add(tracked);
  }

  private converse(socket: Socket) {
    this.connections.add(socket);
    socket.setNoDelay(true);
    let sent = 0;
    let hasCancelled = false;
    const send = async (bytes: Uint8Array) => {
      const { cutAfterBytes = Number.POSITIVE_INFINITY, cutsHard, inSingleBytes } = this.manners;
      const pieces = inSingleBytes ? Array.from(bytes, (byte) => Uint8Array.of(byte)) : [bytes];
      for (const piece of pieces) {
        const allowed = piece.subarray(0, cutAfterBytes - sent);
        sent += allowed.length;
        if (!socket.destroyed) await new Promise((resolve) => socket.write(allowed, resolve));
        if (sent >= cutAfterBytes) cutsHard ? socket.resetAndDestroy() : socket.destroy();
      }
    };
    const terminal: CardTerminal = {
      identity: this.identity,
      send,
      answer: async (bytes) => {
        // Let earlier messages arrive first, as on a real network, so that the phone reads this one separately.
        await nextTurn();
        await nextTurn();
        const said = this.manners.garbles ? bytes.with(0, 0xff) : bytes;
        await send(said);
        if (this.manners.answersTwice) await send(said);
      },
      // If the phone cancels before the customer has been asked for the card, the terminal no longer asks.
      takeCard: async (amountRial, requestReference) =>
        hasCancelled ? undefined : this.takeCard(amountRial, requestReference),
      cancel: () => {
        hasCancelled = true;
        this.cancelWaiting?.();
      },
    };
    const receive = this.protocol === "sadad" ? sadadConversation(terminal) : novinConversation(terminal);
    socket.on("data", (chunk) => this.track(receive(chunk).catch(() => socket.destroy())));
    socket.on("error", () => socket.destroy());
    this.track(new Promise<void>((resolve) => socket.on("close", () => resolve())));
    socket.on("close", () => this.connections.delete(socket));
  }

  private async takeCard(amountRial: number, requestReference?: string): Promise<CardResult | undefined> {
    const { outcome = "approve", delayMs = 0, answersForRial = amountRial } = this.manners;
    const isCancelled = await new Promise<boolean>((resolve) => {
      const timer = setTimeout(() => resolve(false), delayMs);
      this.cancelWaiting = () => {
        clearTimeout(timer);
        resolve(true);
      };
    });
    this.cancelWaiting = undefined;
    if (isCancelled || outcome === "cancel") return;
    if (outcome === "decline") return { amountRial: answersForRial, responseCode: "51" };
    const charge = {
      amountRial,
      responseCode: "00",
      rrn: String(100_000_000 + this.charges.length),
      traceNumber: String(1000 + this.charges.length),
      cardNumber: CARD_NUMBER,
    };
    this.charges.push({ ...charge, requestReference, happenedAt: new Date().toISOString() });
    return { ...charge, amountRial: answersForRial };
  }
}
