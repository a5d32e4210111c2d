import { createConnection, type Socket } from "node:net";
import { DeviceEventEmitter, NativeModules } from "react-native";
import { openTestDatabase } from "./sqlite";

// Fakes of the native modules that the app's libraries call on phones. The libraries for files and key-value storage
// come with fakes of their own.
jest.mock("@react-native-async-storage/async-storage", () =>
  jest.requireActual("@react-native-async-storage/async-storage/jest/async-storage-mock"),
);
process.env.EXPO_PUBLIC_API_URL = "http://service.test";

class NativeDatabase {
  readonly file = openTestDatabase(":memory:");
  async initAsync() {}
  async prepareAsync(statement: NativeStatement, sql: string) {
    statement.sql = sql;
  }
  execAsync = this.file.exec;
  closeAsync = this.file.close;
}

class NativeStatement {
  sql = "";
  private rows: object[] = [];
  async runAsync({ file }: NativeDatabase, values: Record<string, string | number | null>) {
    this.rows = await file.all(this.sql, Object.values(values));
    const written = await file.first<{ changes: number }>("SELECT changes() AS changes", []);
    return { ...written, firstRowValues: Object.values(this.rows[0] ?? {}) };
  }
  getColumnNamesAsync = async () => Object.keys(this.rows[0] ?? {});
  getAllAsync = async () => this.rows.slice(1).map(Object.values);
  stepAsync = async () => null;
  async finalizeAsync() {}
}

const keychain = new Map<string, string>();

/** Replaces the native function that opens the phone's share sheet for a file. */
export const shareAsync = jest.fn();

Object.assign(globalThis.expo.modules, {
  ExpoSQLite: {
    NativeDatabase,
    NativeStatement,
    defaultDatabaseDirectory: "/",
    ensureDatabasePathExistsAsync: async () => {},
  },
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key: string) => keychain.get(key) ?? null,
    setValueWithKeyAsync: async (value: string, key: string) => void keychain.set(key, value),
  },
  ExpoSharing: { shareAsync },
});

const sockets = new Map<number, Socket>();

NativeModules.TcpSockets = {
  addListener() {},
  removeListeners() {},
  // Ignores the host, because all card terminals are simulated on this machine and differ only in their ports.
  connect(id: number, _host: string, port: number) {
    const socket = createConnection({ host: "127.0.0.1", port });
    const tell = (event: string, more: object) => DeviceEventEmitter.emit(event, { id, ...more });
    socket.on("connect", () => tell("connect", { connection: {} }));
    socket.on("data", (data) => tell("data", { data: data.toString("base64") }));
    socket.on("error", ({ message }) => tell("error", { error: message }));
    socket.on("close", () => tell("close", {}));
    sockets.set(id, socket);
  },
  write: (id: number, data: string, msgId: number) =>
    sockets.get(id)?.write(data, "base64", () => DeviceEventEmitter.emit("written", { id, msgId })),
  destroy: (id: number) => sockets.get(id)?.destroy(),
};
