import { within } from "@/core/within";

/** The part of a socket that Node's `net` and react-native-tcp-socket have in common. */
export type TcpSocket = {
  on: ((event: "data", listener: (data: Uint8Array | string) => void) => unknown) &
    ((event: "connect" | "end" | "error" | "close", listener: () => void) => unknown);
  write: (bytes: Uint8Array, encoding: undefined, onWritten: (error?: Error | null) => void) => unknown;
  destroy: () => unknown;
};
export type TcpSockets = {
  createConnection: (options: { host: string; port: number; connectTimeout: number }) => TcpSocket;
};

export type SocketHandle = { readonly socket: TcpSocket };
type TransportCode = "TRANSPORT_FAILURE" | "TRANSPORT_TIMEOUT" | "CONNECTION_TIMEOUT" | "CONNECTION_CLOSED";

export type BankTerminalRuntime = {
  connect: (host: string, port: number, timeoutMs: number) => Promise<SocketHandle>;
  write: (handle: SocketHandle, bytes: Uint8Array, timeoutMs: number) => Promise<void>;
  /** The next bytes, or null when the terminal closed the stream. */
  read: (handle: SocketHandle, timeoutMs: number) => Promise<Uint8Array | null>;
  close: (handle: SocketHandle) => Promise<void>;
  closeAll: () => Promise<void>;
  confirmQuiescence: () => Promise<boolean>;
  requestLocalNetworkPermission: () => Promise<boolean>;
  createCredentialMaterial: () => Promise<{ installationId: string; enrollmentSecret: string }>;
};

const CLOSE_TIMEOUT_MS = 5000;

const inTime = <T>(timeoutMs: number, code: TransportCode, task: Promise<T>) =>
  within(timeoutMs, task, () => {
    throw new Error(code);
  });

/** Buffers the received data until it is read, and tracks whether the socket has really closed. */
class TerminalSocket implements SocketHandle {
  private readonly chunks: Uint8Array[] = [];
  private hasEnded = false;
  private wakeReader = () => {};
  private abandon = () => {};
  /** Rejects when the socket closes, so that operations in progress fail immediately, not only at their timeout. */
  private readonly abandoned = new Promise<never>((_, reject) => {
    this.abandon = () => reject(new Error("CONNECTION_CLOSED" satisfies TransportCode));
  });
  private confirmClosed = () => {};
  private readonly closed = new Promise<void>((resolve) => {
    this.confirmClosed = resolve;
  });

  constructor(
    readonly socket: TcpSocket,
    onClosed: (handle: TerminalSocket) => void,
  ) {
    this.abandoned.catch(() => {});
    this.closed.then(() => onClosed(this));
    socket.on("data", (data) => {
      if (typeof data !== "string") this.chunks.push(new Uint8Array(data));
      this.wakeReader();
    });
    socket.on("end", () => {
      this.hasEnded = true;
      this.wakeReader();
    });
    socket.on("close", () => {
      this.abandon();
      this.confirmClosed();
    });
  }

  async connected(timeoutMs: number) {
    let isConnected = false;
    const connection = new Promise<void>((resolve, reject) => {
      this.socket.on("connect", () => {
        isConnected = true;
        resolve();
      });
      this.socket.on("error", () => {
        reject(new Error("TRANSPORT_FAILURE" satisfies TransportCode));
        // A socket that never connected may not emit "close", so this error counts as its end.
        if (!isConnected) this.confirmClosed();
      });
    });
    try {
      await inTime(timeoutMs, "CONNECTION_TIMEOUT", Promise.race([connection, this.abandoned]));
    } catch (error) {
      // Close before throwing: the caller may immediately check that all sockets are closed.
      await this.close().catch(() => {});
      throw error;
    }
  }

  write(bytes: Uint8Array, timeoutMs: number) {
    const written = new Promise<void>((resolve, reject) => {
      this.socket.write(bytes, undefined, (error) => (error ? reject(error) : resolve()));
    }).catch((cause) => {
      throw new Error("TRANSPORT_FAILURE" satisfies TransportCode, { cause });
    });
    return inTime(timeoutMs, "TRANSPORT_TIMEOUT", Promise.race([written, this.abandoned]));
  }

  async read(timeoutMs: number): Promise<Uint8Array | null> {
    if (this.chunks.length === 0 && !this.hasEnded) {
      const news = new Promise<void>((resolve) => {
        this.wakeReader = resolve;
      });
      await inTime(timeoutMs, "TRANSPORT_TIMEOUT", Promise.race([news, this.abandoned]));
    }
    return this.chunks.shift() ?? null;
  }

  async close() {
    this.abandon();
    this.socket.destroy();
    await inTime(CLOSE_TIMEOUT_MS, "TRANSPORT_TIMEOUT", this.closed);
  }
}

/** Creates the module that opens TCP sockets to card terminals on the shop's network and generates ids and secrets. */
export function createBankTerminalRuntime(
  sockets: TcpSockets,
  randomBytes: (count: number) => Uint8Array,
): BankTerminalRuntime {
  const open = new Set<TerminalSocket>();
  const randomHex = (bytes: number) =>
    Array.from(randomBytes(bytes), (byte) => byte.toString(16).padStart(2, "0")).join("");

  return {
    connect: async (host, port, timeoutMs) => {
      const socket = sockets.createConnection({ host, port, connectTimeout: timeoutMs });
      const handle = new TerminalSocket(socket, (closed) => open.delete(closed));
      open.add(handle);
      await handle.connected(timeoutMs);
      return handle;
    },
    write: (handle, bytes, timeoutMs) => (handle as TerminalSocket).write(bytes, timeoutMs),
    read: (handle, timeoutMs) => (handle as TerminalSocket).read(timeoutMs),
    close: (handle) => (handle as TerminalSocket).close(),
    closeAll: async () => {
      await Promise.all([...open].map((handle) => handle.close()));
    },
    confirmQuiescence: async () => open.size === 0,
    // Android grants access to the local network at installation. iOS asks the user at the first connection, and does
    // not tell the app the answer.
    requestLocalNetworkPermission: async () => true,
    createCredentialMaterial: async () => ({
      installationId: randomHex(16),
      enrollmentSecret: randomHex(32),
    }),
  };
}
