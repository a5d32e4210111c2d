import { Toast } from "@/ui/toast";
import { LOCAL_STATE_FILE, setDamagedFilesAside } from "./damaged-files";
import { tm } from "./kit/messages";
import { isWorkOfAnotherPhone } from "./other-phone";
import { inTransaction, type SqliteDatabase } from "./sqlite";
import { taskQueue } from "./task-queue";
import { terminalRun } from "./terminal-run";

const SETUP = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = FULL;
  PRAGMA fullfsync = ON;
  PRAGMA busy_timeout = 5000;
  CREATE TABLE IF NOT EXISTS terminal_local_state (
    key TEXT PRIMARY KEY,
    owner TEXT NOT NULL,
    payload TEXT NOT NULL
  );`;

type LocalStateEntry = { key: string; owner: string; payload: unknown };

/**
 * Stores data about card terminals and payments that must survive a crash, except the attempts, which are in the
 * journal. The first to claim a key owns its entry, and only the owner can change or remove the entry. An owner is an
 * id, such as that of an attempt.
 */
export class TerminalLocalState {
  /** Runs a task after every earlier operation has settled. */
  readonly serial = taskQueue();

  constructor(private readonly database: SqliteDatabase) {}

  initialize() {
    return this.serial(() => this.database.exec(SETUP));
  }

  /** Returns null if there is no entry. The payload's type is not checked, because callers know what they stored. */
  get<Payload>(key: string): Promise<Payload | null> {
    return this.serial(() => this.read<Payload>(key));
  }

  /** Returns the payloads of all keys with this prefix; with a `text`, only payloads that contain it. */
  list<Payload>(prefix: string, text = ""): Promise<Payload[]> {
    return this.serial(async () => {
      // LIKE would let an "_" in an id match any character, and so could include another business's entries.
      const rows = await this.database.all<{ payload: string }>(
        `SELECT payload FROM terminal_local_state
           WHERE substr(key, 1, length(?)) = ? AND instr(payload, ?) > 0 ORDER BY key`,
        [prefix, prefix, text],
      );
      return rows.map(({ payload }) => JSON.parse(payload));
    });
  }

  claim(key: string, owner: string, payload: unknown) {
    return this.claimMany([{ key, owner, payload }]);
  }

  /** Claims all entries or none. An entry that this owner has already claimed keeps its payload. */
  claimMany(entries: readonly LocalStateEntry[]): Promise<void> {
    return this.serial(() =>
      inTransaction(this.database, async () => {
        for (const { key, owner, payload } of entries) {
          const holder = await this.database.first<{ owner: string }>(
            "SELECT owner FROM terminal_local_state WHERE key = ?",
            [key],
          );
          if (holder && holder.owner !== owner) throw new Error("BANK_TERMINAL_BUSY");
          if (holder) continue;
          await this.database.run("INSERT INTO terminal_local_state (key, owner, payload) VALUES (?, ?, ?)", [
            key,
            owner,
            JSON.stringify(payload),
          ]);
        }
      }),
    );
  }

  put(key: string, owner: string, payload: unknown): Promise<void> {
    return this.serial(() => this.write(key, owner, payload));
  }

  /** Changes some fields and keeps the others as they are now, not as the caller read them earlier. */
  merge<Payload extends object>(key: string, owner: string, changes: Partial<Payload>): Promise<Payload> {
    return this.serial(async () => {
      const merged = { ...(await this.read<Payload>(key)), ...changes } as Payload;
      await this.write(key, owner, merged);
      return merged;
    });
  }

  remove(key: string, owner: string): Promise<void> {
    return this.serial(async () => {
      await this.database.run("DELETE FROM terminal_local_state WHERE key = ? AND owner = ?", [key, owner]);
    });
  }

  private async read<Payload>(key: string): Promise<Payload | null> {
    const row = await this.database.first<{ payload: string }>(
      "SELECT payload FROM terminal_local_state WHERE key = ?",
      [key],
    );
    return row && JSON.parse(row.payload);
  }

  private async write(key: string, owner: string, payload: unknown) {
    const changes = await this.database.run(
      "UPDATE terminal_local_state SET payload = ? WHERE key = ? AND owner = ?",
      [JSON.stringify(payload), key, owner],
    );
    if (changes !== 1) throw new Error("BANK_TERMINAL_LOCAL_STATE_CONFLICT");
  }
}

/** Opens the local state on the first call; later calls return the same one. After a failure, the next call retries. */
export function openTerminalLocalState(): Promise<TerminalLocalState> {
  const run = terminalRun();
  if (!run.localState) {
    const opening = open();
    run.localState = opening;
    opening.catch(() => {
      if (run.localState === opening) run.localState = undefined;
    });
  }
  return run.localState;
}

async function open(): Promise<TerminalLocalState> {
  const { phone } = terminalRun();
  if (!phone) throw new Error("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
  await setDamagedFilesAside(phone);
  const database = await phone.openDatabase(LOCAL_STATE_FILE);
  const state = new TerminalLocalState(database);
  try {
    await state.initialize();
    if (!(await isWorkOfAnotherPhone(state))) return state;
  } catch (error) {
    await database.close().catch(() => {});
    throw error;
  }
  await database.close();
  await phone.setAside(LOCAL_STATE_FILE);
  Toast.show({ type: "warning", text1: tm.storeFromOtherPhone, duration: 60_000 });
  return open();
}
