import { TerminalPaymentError } from "@/domain/terminals/intent";
import type { TerminalConnection } from "./transport";

const MAX_OPERATION_BYTES = 262_144;
const MAX_FRAME_BYTES = 65_536;

/** Reads and writes the bytes of one operation, with one deadline and one size limit for all of them together. */
export class OperationWire {
  private readonly deadline: number;
  private bytes = 0;
  connection?: TerminalConnection;

  constructor(readonly timeoutMs: number) {
    // Not `Date.now()`: a change of the phone's clock must not time out a payment.
    this.deadline = performance.now() + timeoutMs;
  }

  async read() {
    const chunk = await this.open().read({ timeoutMs: this.remaining() });
    if (chunk) this.count(chunk);
    return chunk;
  }

  /**
   * Checks the deadline and the size limits, and counts the frame's bytes. Call this first, so that an invalid frame is
   * neither sent to the terminal nor recorded as sent in the journal and on the service.
   */
  validateWrite(frame: Uint8Array) {
    this.remaining();
    if (frame.length < 1 || frame.length > MAX_FRAME_BYTES)
      throw new TerminalPaymentError("PROTOCOL_VIOLATION");
    this.count(frame);
  }

  write(frame: Uint8Array) {
    return this.open().write(frame);
  }

  private open() {
    if (!this.connection) throw new TerminalPaymentError("TRANSPORT_FAILURE");
    return this.connection;
  }

  private remaining() {
    const left = Math.ceil(this.deadline - performance.now());
    if (left <= 0) throw new TerminalPaymentError("TRANSPORT_FAILURE");
    return left;
  }

  private count(bytes: Uint8Array) {
    this.bytes += bytes.length;
    if (this.bytes > MAX_OPERATION_BYTES) throw new TerminalPaymentError("PROTOCOL_VIOLATION");
  }
}
