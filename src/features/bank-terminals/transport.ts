/*
 * Opens socket connections to card terminals through the native module and keeps the handles of
 * the open ones in a shared set. A connection stays bound to the abort signal of the operation
 * that opened it: each read or write first checks that signal and then the handle's place in the
 * set. Once `closeAll` has been called, the transport refuses new connections for good.
 */
import type { TerminalEndpoint } from "@/domain/terminals/intent";
import type { SocketHandle } from "./bank-terminal-runtime";
import { requireBankTerminalNativeModule } from "./native-module";
import { assertTerminalOperationActive } from "./operation-signal";

const MAX_CHUNK_LENGTH = 65536;
const MAX_WRITE_TIMEOUT_MS = 30_000;

export type TerminalConnection = {
  write: (bytes: Uint8Array) => Promise<void>;
  read: (options: { timeoutMs: number }) => Promise<Uint8Array | null>;
  close: () => Promise<void>;
};
export type BankTerminalTransport = {
  connect: (endpoint: TerminalEndpoint, options: { timeoutMs: number }) => Promise<TerminalConnection>;
  closeAll: () => Promise<void>;
  confirmQuiescence: (endpoint?: TerminalEndpoint) => Promise<boolean>;
};

const isChunk = (bytes: unknown): bytes is Uint8Array =>
  bytes instanceof Uint8Array && bytes.length > 0 && bytes.length <= MAX_CHUNK_LENGTH;

/**
 * Creates the transport, which opens connections to terminals. Aborting the running operation closes all sockets
 * immediately.
 */
export function createBankTerminalTransport(
  operationSignal: () => AbortSignal | undefined = () => undefined,
): BankTerminalTransport {
  const native = requireBankTerminalNativeModule();
  const handles = new Set<SocketHandle>();
  let isClosed = false;

  async function connect({ host, port }: TerminalEndpoint, { timeoutMs }: { timeoutMs: number }) {
    if (isClosed) throw new Error("BANK_TERMINAL_RUNTIME_CLOSED");
    const signal = operationSignal();
    assertTerminalOperationActive(signal);
    const closeSockets = () => void native.closeAll().catch(() => {});
    const detach = () => signal?.removeEventListener("abort", closeSockets);
    signal?.addEventListener("abort", closeSockets, { once: true });

    let handle: SocketHandle;
    try {
      handle = await native.connect(host, port, timeoutMs);
    } catch (error) {
      detach();
      throw error;
    }
    // Both conditions can change while `native.connect` is awaited, so they are checked again. The
    // new socket is closed before an error is thrown, and its handle never enters the set.
    if (isClosed || signal?.aborted) {
      detach();
      await native.close(handle);
      assertTerminalOperationActive(signal);
      throw new Error("BANK_TERMINAL_RUNTIME_CLOSED");
    }
    handles.add(handle);

    function assertOpen() {
      assertTerminalOperationActive(signal);
      if (!handles.has(handle)) throw new Error("BANK_TERMINAL_CONNECTION_CLOSED");
    }

    let isConnectionClosed = false;
    return {
      write: async (bytes: Uint8Array) => {
        assertOpen();
        if (!isChunk(bytes)) throw new Error("BANK_TERMINAL_INVALID_FRAME");
        // A connection opened with 45000 ms writes with a limit of 30000, while one opened with
        // 10000 keeps 10000.
        await native.write(handle, bytes, Math.min(timeoutMs, MAX_WRITE_TIMEOUT_MS));
      },
      read: async (options: { timeoutMs: number }) => {
        assertOpen();
        const bytes = await native.read(handle, options.timeoutMs);
        if (bytes === null || isChunk(bytes)) return bytes;
        await native.close(handle);
        throw new Error("BANK_TERMINAL_INVALID_FRAME");
      },
      close: async () => {
        if (isConnectionClosed) return;
        await native.close(handle);
        // Set only after the native close succeeds, so a failed close can be tried again and a
        // repeated one does nothing.
        isConnectionClosed = true;
        handles.delete(handle);
        detach();
      },
    };
  }

  return {
    connect,
    closeAll: async () => {
      // Set before the await, so that a connect still in progress sees it on resuming and closes
      // its own socket.
      isClosed = true;
      await native.closeAll();
      handles.clear();
    },
    confirmQuiescence: () => native.confirmQuiescence(),
  };
}
