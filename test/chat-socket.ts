import type { ClientFrame } from "@/domain/assistant/frames";
import type { Service } from "../local-service/service";
import { openClient } from "../local-service/socket";

type Frame = { type: string };

/**
 * Replaces `WebSocket` with one that talks to a service in the same process. As on a network, nothing arrives
 * synchronously.
 */
export function connectSockets(service: Service) {
  const sent: ClientFrame[] = [];
  const open = new Set<InProcessSocket>();
  const network = {
    sent,
    /** Returns the frames of this type that the app has sent, oldest first. */
    sentOf: <T extends ClientFrame["type"]>(type: T) =>
      sent.filter((frame): frame is Extract<ClientFrame, { type: T }> => frame.type === type),
    isDown: false,
    /** While true, connections seem open, but the app gets no messages, and no close event when it closes one. */
    isDead: false,
    /** Returns the frames that reach the app for one from the service. Tests replace it to lose or duplicate frames. */
    carry: (frame: Frame): Frame[] => [frame],
    openSockets: () => open.size,
    cut() {
      for (const socket of open) socket.end(1006, "");
    },
  };

  class InProcessSocket {
    static readonly CONNECTING = 0;
    static readonly OPEN = 1;
    static readonly CLOSING = 2;
    static readonly CLOSED = 3;
    readyState = InProcessSocket.CONNECTING;
    onopen?: () => void;
    onerror?: () => void;
    onmessage?: (event: { data: string }) => void;
    onclose?: ((event: { code: number; reason: string }) => void) | null;
    private connection: ReturnType<typeof openClient> = null;

    constructor(private readonly address: string) {
      void Promise.resolve().then(() => this.begin());
    }

    private begin() {
      if (this.readyState !== InProcessSocket.CONNECTING) return;
      if (network.isDown) {
        this.onerror?.();
        return this.end(1006, "");
      }
      this.readyState = InProcessSocket.OPEN;
      open.add(this);
      this.onopen?.();
      this.connection = openClient(service.shop, this.address, (frame) => this.deliver(frame as Frame));
      if (!this.connection) this.end(1008, "Invalid token");
    }

    private deliver(frame: Frame) {
      const data = network.carry(frame).map((copy) => JSON.stringify(copy));
      void Promise.resolve().then(() => {
        for (const text of data)
          if (this.readyState === InProcessSocket.OPEN && !network.isDead) this.onmessage?.({ data: text });
      });
    }

    send(text: string) {
      sent.push(JSON.parse(text));
      void Promise.resolve().then(() => this.connection?.receive(text));
    }

    close(code: number, reason: string) {
      this.readyState = InProcessSocket.CLOSING;
      if (!network.isDead) void Promise.resolve().then(() => this.end(code, reason));
    }

    end(code: number, reason: string) {
      if (this.readyState === InProcessSocket.CLOSED) return;
      this.readyState = InProcessSocket.CLOSED;
      open.delete(this);
      this.connection?.leave();
      this.onclose?.({ code, reason });
    }
  }

  globalThis.WebSocket = InProcessSocket as unknown as typeof WebSocket;
  return network;
}
