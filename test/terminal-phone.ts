import { randomBytes } from "node:crypto";
import { existsSync, mkdtempSync, renameSync, rmSync } from "node:fs";
import { createConnection } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TcpSocket } from "@/features/bank-terminals/bank-terminal-runtime";
import type { TerminalPhone } from "@/features/bank-terminals/phone";
import type { SqliteDatabase } from "@/features/bank-terminals/sqlite";
import { startTerminalRun } from "@/features/bank-terminals/terminal-run";
import { openTestDatabase } from "./sqlite";

const never = () => new Promise<never>(() => {});

/** In memory where possible, because a payment's databases would otherwise wait for the disk at every commit. */
const FOLDER = existsSync("/dev/shm") ? "/dev/shm" : tmpdir();

/**
 * A simulated phone. Tests can kill the app at any step and start it again, and the phone's storage is kept. There is a
 * step before and another after each effect that outlasts the app (a write to the storage, a frame sent to the card
 * terminal, a request), and one whenever data arrives from the terminal.
 */
export class TestPhone {
  readonly keychain = new Map<string, string>();
  isKeptAwake = false;
  /** The steps since the app was started. Repeated ones are numbered, so that each name is unique. */
  steps: string[] = [];
  /** The step at which the app is killed. */
  diesAt?: string;
  private readonly folder = mkdtempSync(join(FOLDER, "terminal-phone-"));
  private life = { isOver: false, end: () => {}, cleanUp: [] as (() => void)[] };

  /** Kills the app if it is running, and starts it. The returned promise resolves when the app is killed again. */
  start() {
    this.kill();
    this.steps = [];
    const died = new Promise<"died">((resolve) => {
      this.life = { isOver: false, end: () => resolve("died"), cleanUp: [] };
    });
    startTerminalRun(this.device());
    return died;
  }

  kill() {
    const { life } = this;
    if (life.isOver) return;
    life.isOver = true;
    for (const clean of life.cleanUp) clean();
    life.end();
  }

  remove() {
    this.kill();
    rmSync(this.folder, { recursive: true });
  }

  /** Performs an effect between two steps. Once the app is killed, no effect begins, and the promise never settles. */
  async effect<T>(name: string, perform: () => Promise<T>): Promise<T> {
    const { life } = this;
    if (!this.step(life, `before ${name}`)) return never();
    const result = await perform();
    return this.step(life, `after ${name}`) ? result : never();
  }

  /** Waits until the app has reached a step. */
  async until(step: string) {
    while (!this.steps.includes(step)) await new Promise((resolve) => setTimeout(resolve, 1));
  }

  file(name: string) {
    return join(this.folder, name);
  }

  private step(life: TestPhone["life"], name: string) {
    if (life.isOver) return false;
    let step = name;
    for (let time = 2; this.steps.includes(step); time++) step = `${name} (${time})`;
    this.steps.push(step);
    if (step === this.diesAt) this.kill();
    return !life.isOver;
  }

  private device(): TerminalPhone {
    const { life } = this;
    return {
      randomBytes: (count) => new Uint8Array(randomBytes(count)),
      openDatabase: async (name) => this.openDatabase(name),
      setAside: async (name) => renameSync(this.file(name), this.file(`${name}.damaged`)),
      secureStore: {
        WHEN_UNLOCKED_THIS_DEVICE_ONLY: 1,
        isAvailableAsync: async () => true,
        getItemAsync: async (key, { keychainService }) =>
          life.isOver ? never() : (this.keychain.get(`${keychainService}/${key}`) ?? null),
        setItemAsync: (key, value, { keychainService }) =>
          this.effect("keychain", async () => {
            this.keychain.set(`${keychainService}/${key}`, value);
          }),
      },
      stayAwake: () => {
        this.isKeptAwake = true;
        return () => {
          this.isKeptAwake = false;
        };
      },
      // Ignores the host, because all card terminals are simulated on this machine and differ only in their ports.
      sockets: {
        createConnection: ({ port }) => this.wrapSocket(createConnection({ host: "127.0.0.1", port })),
      },
    };
  }

  private openDatabase(name: string): SqliteDatabase {
    const database = openTestDatabase(this.file(name));
    const { life } = this;
    life.cleanUp.push(() => void database.close().catch(() => {}));
    const whileAlive =
      <Args extends unknown[], T>(operation: (...args: Args) => Promise<T>) =>
      (...args: Args) =>
        life.isOver ? never() : operation(...args);
    let change: string | undefined;
    let isInTransaction = false;
    return {
      first: (sql, values) => (life.isOver ? never() : database.first(sql, values)),
      all: (sql, values) => (life.isOver ? never() : database.all(sql, values)),
      run: whileAlive(async (sql, values) => {
        change = describeChange(sql, values);
        const run = () => database.run(sql, values);
        return isInTransaction ? run() : this.effect(change, run);
      }),
      exec: whileAlive(async (script) => {
        if (script === "BEGIN IMMEDIATE") {
          isInTransaction = true;
          change = undefined;
        } else if (script === "COMMIT" || script === "ROLLBACK") isInTransaction = false;
        const run = () => database.exec(script);
        return script === "COMMIT" && change ? this.effect(change, run) : run();
      }),
      close: whileAlive(database.close),
    };
  }

  private wrapSocket(socket: ReturnType<typeof createConnection>): TcpSocket {
    const { life } = this;
    life.cleanUp.push(() => socket.destroy());
    return {
      on: (event: string, listener: (data: never) => void) =>
        socket.on(event, (data) => {
          if (event !== "data" ? !life.isOver : this.step(life, `received ${data.length} bytes`)) {
            listener(data as never);
          }
        }),
      write: (bytes, _, onWritten) =>
        this.effect(
          `frame of ${bytes.length} bytes`,
          () => new Promise<Error | null | undefined>((resolve) => socket.write(bytes, resolve)),
        ).then(onWritten),
      destroy: () => socket.destroy(),
    };
  }
}

function describeChange(sql: string, values: unknown[]) {
  if (!sql.includes("terminal_attempts")) {
    const verb = sql.split(" ")[0].toLowerCase();
    return `${verb} ${
      values
        .map(String)
        .find((value) => /^[a-z-]+:/.test(value))
        ?.split(":")[0]
    }`;
  }
  const { bankState, coordinationState } = JSON.parse(String(values[3]));
  return `journal ${bankState} ${coordinationState}`;
}
