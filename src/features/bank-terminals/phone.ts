import type { TcpSockets } from "./bank-terminal-runtime";
import type { SqliteDatabase } from "./sqlite";

type KeychainOptions = { keychainService: string; keychainAccessible: number };

/** The system's keychain, with the interface of expo-secure-store. */
export type SecureStore = {
  WHEN_UNLOCKED_THIS_DEVICE_ONLY: number;
  isAvailableAsync: () => Promise<boolean>;
  getItemAsync: (key: string, options: KeychainOptions) => Promise<string | null>;
  setItemAsync: (key: string, value: string, options: KeychainOptions) => Promise<void>;
};

/** The device features that card payments need. */
export type TerminalPhone = {
  sockets: TcpSockets;
  randomBytes: (count: number) => Uint8Array;
  openDatabase: (name: string) => Promise<SqliteDatabase>;
  /** Renames the file of a closed database, so that a new database can be created under the old name. */
  setAside: (name: string) => Promise<void>;
  secureStore: SecureStore;
  /** Keeps the screen on until the returned function is called. */
  stayAwake: () => () => void;
};

/** For browsers, which have no TCP sockets. Phones use `phone.native.ts`. */
export const thisPhone = (): TerminalPhone | null => null;
