import type {
  ClientFrame,
  InteractionResponseFrame,
  ServerFrame,
  ServerFrameType,
} from "@/domain/assistant/frames";
import { getStoredToken } from "../http/authorized-fetch";
import { API_URL } from "../http/server-address";
import { logWarning } from "../log";
import { onForeground } from "../on-foreground";
import { slot } from "../slot";
import { useLiveStore } from "./live-store";

const CONFIRMATION_MS = 10_000;
const PING_MS = 30_000;
const ANSWER_MS = 15_000;
const LATE_MS = 1000;
const RESUME_PAUSE_MS = 2000;
const FIRST_RECONNECT_MS = 1000;
const LONGEST_RECONNECT_MS = 16_000;
const RECONNECT_SPREAD_MS = 500;
const MAX_RECONNECTS = 12;

const CLOSED_BY_CLIENT = 1000;
const REFUSED_BY_SERVER = 1008;
const GIVEN_UP = 4000;

const NO_CONNECTION = "ارتباط با سرور گفتگو برقرار نشد. لطفاً دوباره تلاش کنید";

/** How much of an assistant run this phone has received. If both counters are 0, the server resends the whole run. */
type RunPlace = {
  runId: string | null;
  sessionId: string | null;
  lastSeq: number;
  lastPosition: number;
};

/** Returns the run to resume in a chat, or null. Filled by the assistant feature, which keeps track of the runs. */
export const runToResume = slot<(chatId: number) => RunPlace | null>("run to resume");

const setLive = useLiveStore.setState;

type Handler = (frame: ServerFrame) => void;
type Unsubscribe = () => void;

/** One connection attempt. Only its first outcome counts. */
class Attempt {
  readonly promise: Promise<void>;
  succeed: () => void = () => {};
  fail: (reason: string) => void = () => {};

  constructor(onSettled: (attempt: Attempt) => void) {
    this.promise = new Promise((resolve, reject) => {
      this.succeed = () => {
        onSettled(this);
        resolve();
      };
      this.fail = (reason) => {
        onSettled(this);
        reject(new Error(reason));
      };
    });
    // Avoids an unhandled rejection when no caller awaits the promise.
    this.promise.catch(() => {});
  }
}

/** The app's only WebSocket: for the assistant, new notifications and inbox updates. */
export class ChatWebSocket {
  private ws: WebSocket | null = null;
  private connectPromise: Promise<void> | null = null;
  private reconnectAttempts = 0;
  private reconnectTimeoutId: ReturnType<typeof setTimeout> | undefined;
  private pingIntervalId: ReturnType<typeof setInterval> | undefined;
  private framesReceived = 0;
  /** Until the first PONG, silence is no reason to disconnect: the service may never answer pings. */
  private answersPings = false;
  private clientId: string | null = null;
  private isConnecting = false;
  private manuallyDisconnected = false;
  private resolveAuthenticated: (() => void) | null = null;
  private readonly resumedAt = new Map<number, number>();
  private readonly messageHandlers = new Map<string, Set<Handler>>();
  private readonly connectHandlers = new Set<() => void>();
  private readonly disconnectHandlers = new Set<() => void>();
  /** Used to ignore late events of older attempts, which must not change the state of the connection. */
  private latestAttempt: Attempt | null = null;

  constructor() {
    onForeground(() => {
      this.ping();
      void this.ensureConnected();
    });
  }

  connect(): Promise<void> {
    if (this.isConnected) return Promise.resolve();
    const isUnderWay = this.isConnecting || this.isSocketIn(WebSocket.CONNECTING, WebSocket.OPEN);
    if (this.connectPromise && isUnderWay) return this.connectPromise;
    this.manuallyDisconnected = false;
    this.isConnecting = true;
    const attempt = new Attempt(({ promise }) => {
      if (this.connectPromise === promise) this.connectPromise = null;
    });
    this.latestAttempt = attempt;
    this.connectPromise = attempt.promise;
    this.open(attempt).catch(() => {
      this.isConnecting = false;
      attempt.fail(NO_CONNECTION);
    });
    return attempt.promise;
  }

  private async open(attempt: Attempt) {
    const token = await getStoredToken().catch(() => null);
    // The user may have signed out in the meantime.
    if (attempt !== this.latestAttempt || this.manuallyDisconnected) return attempt.fail("Client disconnect");
    if (!token) {
      this.isConnecting = false;
      setLive({ isConnected: false, reconnecting: false });
      return attempt.fail("Missing auth token");
    }
    const address = `${API_URL.replace(/^http/, "ws")}/ws/chat`;
    const ws = new WebSocket(`${address}?token=${encodeURIComponent(token)}`);
    this.ws = ws;
    this.answersPings = false;
    const isLatest = () => attempt === this.latestAttempt;
    const giveUp = (reason: string) => {
      clearTimeout(confirmation);
      if (isLatest()) {
        this.resolveAuthenticated = null;
        this.isConnecting = false;
      }
      attempt.fail(reason);
    };

    const confirmation = setTimeout(() => {
      console.warn("🔌 Chat connection not confirmed by the server (mobile)");
      giveUp(NO_CONNECTION);
      closeNow(ws, "Auth confirmation timeout");
    }, CONFIRMATION_MS);
    this.resolveAuthenticated = () => {
      clearTimeout(confirmation);
      this.resolveAuthenticated = null;
      this.isConnecting = false;
      attempt.succeed();
    };

    ws.onopen = () => {
      // On Android, `close` does not stop a socket that is still connecting, so close an abandoned socket again.
      if (this.ws !== ws) return ws.close();
      console.log("🔌 WebSocket open (mobile), waiting for CONNECTED");
      this.reconnectAttempts = 0;
      setLive({ reconnecting: false });
    };
    ws.onerror = () => {
      if (this.manuallyDisconnected) return;
      console.warn("🔌 Chat connection unavailable (mobile). Check the API server:", address);
      giveUp(NO_CONNECTION);
    };
    ws.onmessage = ({ data }) => {
      if (this.ws !== ws) return;
      this.framesReceived += 1;
      try {
        this.handleMessage(JSON.parse(data));
      } catch (error) {
        logWarning("Failed to parse WebSocket message (mobile):", error);
      }
    };
    ws.onclose = ({ code, reason }) => {
      ws.onclose = null;
      console.log("🔌 WebSocket closed (mobile):", code, reason);
      giveUp(reason || `WebSocket closed with code ${code}`);
      if (isLatest()) this.afterClose(ws, code);
      for (const handler of this.disconnectHandlers) handler();
      if (isLatest() && !this.manuallyDisconnected && code !== REFUSED_BY_SERVER) this.scheduleReconnect();
    };
  }

  private afterClose(ws: WebSocket, code: number) {
    if (this.ws === ws) this.ws = null;
    this.stopPingInterval();
    setLive({ isConnected: false });
    if (this.manuallyDisconnected || code === REFUSED_BY_SERVER) setLive({ reconnecting: false });
  }

  /** Closes the connection and keeps it closed until the next `connect`. */
  disconnect() {
    const { ws } = this;
    this.manuallyDisconnected = true;
    this.connectPromise = null;
    this.cancelReconnect();
    this.stopPingInterval();
    this.ws = null;
    this.clientId = null;
    this.isConnecting = false;
    ws?.close(CLOSED_BY_CLIENT, "Client disconnect");
    setLive({ isConnected: false, reconnecting: false });
  }

  /** Connects now instead of at the next automatic attempt. Returns false if that fails or `disconnect` was called. */
  async ensureConnected(): Promise<boolean> {
    if (this.isConnected) return true;
    if (this.manuallyDisconnected) return false;
    this.reconnectAttempts = 0;
    this.cancelReconnect();
    return this.connect().then(
      () => true,
      () => false,
    );
  }

  /** Returns false if the socket is not open. The frame is not queued: the caller has to keep it for a retry. */
  send(frame: ClientFrame): boolean {
    if (!this.ws || !this.isSocketIn(WebSocket.OPEN)) {
      console.warn("WebSocket not connected, cannot send message");
      void this.ensureConnected();
      return false;
    }
    this.ws.send(JSON.stringify(frame));
    return true;
  }

  /** Requests the part of the chat's run that this phone has missed. */
  resumeRun(chatId: number): boolean {
    const run = runToResume.call(chatId);
    if (!run) return false;
    const now = Date.now();
    if (now - (this.resumedAt.get(chatId) ?? 0) < RESUME_PAUSE_MS) return true;
    const { runId, lastSeq, lastPosition } = run;
    const sessionId = run.sessionId ?? undefined;
    if (!runId && !sessionId) return false;
    this.resumedAt.set(chatId, now);
    if (!runId) return this.send({ type: "RESUME_STREAM", sessionId, lastPosition });
    return this.send({ type: "RESUME_STREAM", runId, chatId, sessionId, lastSeq, lastPosition });
  }

  resumeRunById(runId: string): boolean {
    return this.send({ type: "RESUME_STREAM", runId, lastSeq: 0 });
  }

  resumeChat(chatId: number): boolean {
    return this.send({ type: "RESUME_STREAM", chatId, lastSeq: 0 });
  }

  cancelStream(sessionId: string | null, runId: string | null): boolean {
    return this.send({
      type: "CANCEL_STREAM",
      sessionId: sessionId ?? undefined,
      runId: runId ?? undefined,
    });
  }

  sendInteractionResponse(frame: InteractionResponseFrame): boolean {
    return this.send(frame);
  }

  on<T extends ServerFrameType>(type: T, handler: (frame: ServerFrame<T>) => void): Unsubscribe {
    const handlers = this.messageHandlers.get(type) ?? new Set();
    this.messageHandlers.set(type, handlers);
    return subscribe(handlers, handler as Handler);
  }

  /** Calls `handler` each time the server confirms a connection, including reconnects. */
  onConnect(handler: () => void): Unsubscribe {
    return subscribe(this.connectHandlers, handler);
  }

  onDisconnect(handler: () => void): Unsubscribe {
    return subscribe(this.disconnectHandlers, handler);
  }

  /** An open socket that the server has not confirmed yet does not count. */
  get isConnected(): boolean {
    return this.isSocketIn(WebSocket.OPEN) && useLiveStore.getState().isConnected;
  }

  getClientId(): string | null {
    return this.clientId;
  }

  private isSocketIn(...states: number[]): boolean {
    return this.ws !== null && states.includes(this.ws.readyState);
  }

  private handleMessage(frame: ServerFrame) {
    if (frame.type === "CONNECTED") {
      this.resumedAt.clear();
      this.clientId = frame.clientId;
      setLive({ isConnected: true, reconnecting: false });
      this.startPingInterval();
      this.resolveAuthenticated?.();
      for (const handler of this.connectHandlers) handler();
    }
    if (frame.type === "PONG") this.answersPings = true;
    for (const handler of this.messageHandlers.get(frame.type) ?? []) handler(frame);
  }

  private scheduleReconnect() {
    if (this.manuallyDisconnected || this.reconnectTimeoutId) return;
    if (this.reconnectAttempts >= MAX_RECONNECTS) {
      console.log("🔌 Max reconnect attempts reached");
      setLive({ reconnecting: false });
      return;
    }
    const pause = Math.min(FIRST_RECONNECT_MS * 2 ** this.reconnectAttempts, LONGEST_RECONNECT_MS);
    const delay = pause + Math.floor(Math.random() * RECONNECT_SPREAD_MS);
    this.reconnectAttempts += 1;
    console.log(`🔌 Reconnecting in ${delay} ms (attempt ${this.reconnectAttempts})`);
    setLive({ reconnecting: true });
    this.reconnectTimeoutId = setTimeout(() => {
      this.reconnectTimeoutId = undefined;
      // Ignore a failure here: it closes the socket, and `onclose` schedules the next attempt.
      this.connect().then(
        () => setLive({ reconnecting: false }),
        () => {},
      );
    }, delay);
  }

  private cancelReconnect() {
    clearTimeout(this.reconnectTimeoutId);
    this.reconnectTimeoutId = undefined;
  }

  private startPingInterval() {
    this.stopPingInterval();
    this.ping();
    this.pingIntervalId = setInterval(() => this.ping(), PING_MS);
  }

  /** Checks whether the connection still works, because after a silent loss its socket still counts as open. */
  private ping() {
    const { ws, framesReceived } = this;
    if (!ws || !this.isConnected) return;
    this.send({ type: "PING" });
    if (!this.answersPings) return;
    const askedAt = Date.now();
    setTimeout(() => {
      // If the phone slept, this timer runs late and the PONG may still be unread, so keep the connection. It is pinged
      // again when the app returns to the foreground.
      const isLate = Date.now() - askedAt > ANSWER_MS + LATE_MS;
      if (ws !== this.ws || framesReceived !== this.framesReceived || isLate) return;
      closeNow(ws, "No answer");
    }, ANSWER_MS);
  }

  private stopPingInterval() {
    clearInterval(this.pingIntervalId);
    this.pingIntervalId = undefined;
  }
}

/** Closes a socket and calls its `onclose` now. If the connection is dead, a phone calls it a minute late or never. */
function closeNow(ws: WebSocket, reason: string) {
  ws.close(GIVEN_UP, reason);
  ws.onclose?.({ code: GIVEN_UP, reason } as CloseEvent);
}

function subscribe<T>(handlers: Set<T>, handler: T): Unsubscribe {
  handlers.add(handler);
  return () => {
    handlers.delete(handler);
  };
}

export const chatWebSocket = new ChatWebSocket();
