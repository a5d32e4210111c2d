import { ApiError, codeOf } from "@/core/http/reply";
import { currentAdminId } from "@/core/session/auth-store";
import { readJson, writeJson } from "@/core/storage";
import { withTerminalContextChange } from "@/core/terminal-guard";
import { within } from "@/core/within";
import { terminalErrorMessage } from "@/features/bank-terminals/kit/terminal-error-message";
import { exchangeHandoffCode, HANDOFF_INVALID_CODE, peekHandoffCode } from "../handoff-api";
import type { HandoffExchange, HandoffPeek } from "../records";
import {
  adoptHandoffSession,
  enterHandoffBusiness,
  type HandoffRoute,
  type HandoffThen,
} from "./adopt-session";

const LIMIT_MS = 30_000;
/** The storage key of the last code that worked. */
const LAST_CODE_KEY = "handoff-code";

export type HandoffPhase =
  | { name: "connecting" }
  /** Asks whether to leave the current account: the code is another user's, or its user is unknown. */
  | { name: "confirm"; shopName: string }
  | { name: "spent" }
  | { name: "refused"; message: string }
  | { name: "offline" }
  | { name: "connected"; route: HandoffRoute };

class ConnectTimeout extends Error {
  override name = "ConnectTimeout";
}
class TerminalWorkOpen extends Error {
  override name = "TerminalWorkOpen";
}
const invalidCode = () => new ApiError("", "refused", 400, HANDOFF_INVALID_CODE);

type HandoffOptions = { code: string; landing: HandoffThen; onPhase: (phase: HandoffPhase) => void };

/** Signs in with a one-time code from the web panel. If the code's user is signed in, only switches the business. */
export class Handoff {
  readonly #options: HandoffOptions;
  /** The session received for the code. Kept for retries, since the code works only once. */
  #exchange: HandoffExchange | null = null;
  #peek: HandoffPeek | null = null;
  #isBusy = false;
  #isGivenUp = false;

  constructor(options: HandoffOptions) {
    this.#options = options;
  }

  /** Starts the hand-off, or retries it. */
  connect = () => this.#run(() => this.#connect());

  /** Signs in to the account that the code belongs to, once the user has confirmed leaving the current account. */
  proceed = () => this.#run(() => this.#exchangeAndAdopt());

  /** Cancels the hand-off when the user leaves: requests still in flight must not change the session any more. */
  giveUp = () => {
    this.#isGivenUp = true;
  };

  async #run(work: () => Promise<HandoffPhase>) {
    if (this.#isBusy) return;
    this.#isBusy = true;
    this.#tell({ name: "connecting" });
    const phase = await within(LIMIT_MS, work(), () => {
      throw new ConnectTimeout("The hand-off took too long");
    }).catch((error) => this.#phaseOf(error));
    this.#isBusy = false;
    if (phase.name === "connected") writeJson(LAST_CODE_KEY, this.#options.code).catch(() => {});
    this.#tell(phase);
  }

  #tell(phase: HandoffPhase) {
    if (!this.#isGivenUp) this.#options.onPhase(phase);
  }

  async #connect(): Promise<HandoffPhase> {
    const { code } = this.#options;
    const userId = currentAdminId();
    if (this.#exchange || userId === null) return this.#exchangeAndAdopt();
    if (!code) throw invalidCode();
    // Android restarts a killed app with the same link. Ignore a code that has already worked, because using it again
    // would undo a business switch that the user has made since.
    const lastCode = await readJson(LAST_CODE_KEY).catch(() => null);
    if (code === lastCode) return { name: "connected", route: "/" };
    this.#peek = await peekHandoffCode(code).catch((error) => {
      if (codeOf(error) === HANDOFF_INVALID_CODE) throw error;
      return null;
    });
    if (this.#peek?.adminId === userId) {
      const route = await enterHandoffBusiness(this.#peek.businessId, code, this.#session());
      return route ? { name: "connected", route } : this.#exchangeAndAdopt();
    }
    return { name: "confirm", shopName: this.#peek?.shopName ?? "" };
  }

  async #exchangeAndAdopt(): Promise<HandoffPhase> {
    const { code } = this.#options;
    if (!this.#exchange) {
      if (!code) throw invalidCode();
      if (currentAdminId() !== null) await this.#assertNoTerminalWork();
      this.#exchange = await exchangeHandoffCode(code);
    }
    return { name: "connected", route: await adoptHandoffSession(this.#exchange, this.#session()) };
  }

  /**
   * Throws if another shop than the one that the code opens has unfinished card-terminal work, because the next user
   * could not finish it. Call this before the code is used up.
   */
  async #assertNoTerminalWork() {
    try {
      await withTerminalContextChange(async () => {}, this.#peek?.businessId);
    } catch (error) {
      throw new TerminalWorkOpen(terminalErrorMessage(error));
    }
  }

  #session() {
    const assertWanted = () => {
      if (this.#isGivenUp) throw new Error("The hand-off was given up");
    };
    return { landing: this.#options.landing, assertWanted };
  }

  #phaseOf(error: unknown): HandoffPhase {
    if (error instanceof TerminalWorkOpen) return { name: "refused", message: error.message };
    const refusal = error instanceof ApiError && error.kind === "refused" ? error : null;
    if (this.#exchange || !refusal) return { name: "offline" };
    if (refusal.code === null || refusal.code === HANDOFF_INVALID_CODE) return { name: "spent" };
    return refusal.message ? { name: "refused", message: refusal.message } : { name: "offline" };
  }
}
