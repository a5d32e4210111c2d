import type { TcpSockets } from "./bank-terminal-runtime";
import type { SqliteDatabase } from "./sqlite";

type KeychainOptions = { keychainService: string; keychainAccessible: number };

/** The system's keychain, in the form of expo-secure-store. */
export type SecureStore = {
  WHEN_UNLOCKED_THIS_DEVICE_ONLY: number;
  isAvailableAsync: () => Promise<boolean>;
  getItemAsync: (key: string, options: KeychainOptions) => Promise<string | null>;
  setItemAsync: (key: string, value: string, options: KeychainOptions) => Promise<void>;
};

/** What card payments need of the device itself. */
export type TerminalPhone = {
  sockets: TcpSockets;
  randomBytes: (count: number) => Uint8Array;
  openDatabase: (name: string) => Promise<SqliteDatabase>;
  /** Keeps a closed database under another name, so that its own is free for a new one. */
  setAside: (name: string) => Promise<void>;
  secureStore: SecureStore;
  /** Keeps the screen on until the returned function is called. */
  stayAwake: () => () => void;
};

/** A browser has no sockets: every terminal screen opens there and says what is missing. */
export const thisPhone = (): TerminalPhone | null => null;
