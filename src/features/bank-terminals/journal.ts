/*
 * Stores payment attempts in a SQLite table on the phone, one row for each business, executor and
 * attempt ID. The whole attempt is kept as JSON in `payload`, while its version and two states are
 * copied into columns so that SQL can compare and filter them. An attempt is checked both before
 * it is written and after it is read. Public methods pass through one task queue, and writes also
 * run in a transaction. `openBankTerminalJournal` hands out a journal only after `initialize` has
 * marked purchases that an earlier run left unfinished.
 */
import {
  assertInitialTerminalAttempt,
  assertTerminalAttemptUpdate,
  isTerminalAttemptUnresolved,
  projectTerminalAttempt,
  type TerminalAttempt,
  TerminalAttemptInvariantError,
} from "@/domain/terminals/attempt";
import { JOURNAL_FILE } from "./damaged-files";
import { inTransaction, type SqliteDatabase } from "./sqlite";
import { taskQueue } from "./task-queue";
import { terminalRun } from "./terminal-run";

export type TerminalRuntimeScope = { businessId: string; executorId: string };

/**
 * `SCHEMA` writes this number to the database, and `initialize` refuses a database that carries a
 * higher one.
 */
const SCHEMA_VERSION = 1;

// A commit must be on disk before the next frame is sent to the terminal.
const SETTINGS = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = FULL;
  PRAGMA fullfsync = ON;
  PRAGMA checkpoint_fullfsync = ON;
  PRAGMA busy_timeout = 5000;`;
/**
 * The SQL version of `isTerminalAttemptUnresolved`. It searches the payload as text, because a JSON function would fail
 * on malformed JSON. A single corrupt record, even one of another business, could then keep the index below from being
 * created and the journal from opening. With the text search, only functions that read the corrupt record fail. This
 * includes `initialize` if the record's purchase was interrupted.
 */
const IS_OPEN = `NOT (
  payload LIKE '%"coordinationState":"RELEASED"%' AND (
    (bank_state = 'SUCCEEDED' AND posting_state IN ('POSTED', 'RESOLVED_WITHOUT_ORDER'))
    OR (bank_state IN ('DECLINED', 'CANCELLED') AND payload NOT LIKE '%"receipt":%')
  ))`;
/**
 * Runs at each opening, so its statements must tolerate a database that already has them. `IF NOT
 * EXISTS` leaves an existing table as it is: changing a column here does not change databases
 * already on phones. The index holds open attempts only. `listUnresolved` repeats the same
 * `IS_OPEN` text, which lets SQLite use this partial index.
 */
const SCHEMA = `
  CREATE TABLE IF NOT EXISTS terminal_attempts (
    business_id TEXT NOT NULL,
    executor_id TEXT NOT NULL,
    attempt_id TEXT NOT NULL,
    version INTEGER NOT NULL CHECK (version > 0),
    bank_state TEXT NOT NULL,
    posting_state TEXT NOT NULL,
    payload TEXT NOT NULL,
    PRIMARY KEY (business_id, executor_id, attempt_id)
  );
  CREATE INDEX IF NOT EXISTS open_terminal_attempts
    ON terminal_attempts (business_id, executor_id, attempt_id) WHERE ${IS_OPEN};
  PRAGMA user_version = ${SCHEMA_VERSION};`;

/**
 * `terminalErrorMessage` matches parts of these codes, such as `_CORRUPT`, so renaming one can
 * change what the user reads.
 */
const invariantErrors = {
  INTENT_CONFLICT: "BANK_TERMINAL_INTENT_CONFLICT",
  INVALID_VERSION: "BANK_TERMINAL_INVALID_JOURNAL_VERSION",
  INVALID_RECORD: "BANK_TERMINAL_JOURNAL_CORRUPT",
  IMMUTABLE_FACT: "BANK_TERMINAL_JOURNAL_CORRUPT",
};

/**
 * `check` must be synchronous. If it returned a promise, a later rejection would bypass this
 * `catch` and keep its original error.
 */
function withJournalErrors<T>(check: () => T): T {
  try {
    return check();
  } catch (error) {
    if (error instanceof TerminalAttemptInvariantError) throw new Error(invariantErrors[error.reason]);
    throw error;
  }
}

/** Stores this phone's payment attempts of one business. Each update is a compare-and-set on the record's version. */
export class SqliteBankTerminalJournal {
  readonly scope: Readonly<TerminalRuntimeScope>;
  private readonly inTurn = taskQueue();
  private isClosed = false;

  constructor(
    private readonly database: SqliteDatabase,
    { businessId, executorId }: TerminalRuntimeScope,
  ) {
    // The frozen copy keeps the journal on one business and executor, even if the caller changes
    // its own object later.
    this.scope = Object.freeze({ businessId, executorId });
  }

  /**
   * The settings run before the transaction because SQLite cannot switch to WAL inside one. The
   * version is read before `SCHEMA` runs, since `SCHEMA` would overwrite a newer number with its
   * own. A new database reports 0 and passes.
   */
  initialize() {
    return this.queued(async () => {
      await this.database.exec(SETTINGS);
      const found = await this.database.first<{ user_version: number }>("PRAGMA user_version", []);
      if ((found?.user_version ?? 0) > SCHEMA_VERSION) throw new Error("BANK_TERMINAL_JOURNAL_NEWER_RUNTIME");
      await inTransaction(this.database, async () => {
        await this.database.exec(SCHEMA);
        // Calls private methods that do not use the queue. Calling a queued method here would wait
        // for the task that is already running.
        await this.closeInterruptedPurchases();
      });
    });
  }

  read(attemptId: string) {
    return this.queued(() => this.select(attemptId));
  }

  /** Returns false if the attempt is already stored. The stored record is then left unchanged. */
  async insert(attempt: TerminalAttempt) {
    // Both checks run before the task is queued, so an invalid attempt is rejected without
    // touching the database.
    const record = this.checked(attempt);
    withJournalErrors(() => assertInitialTerminalAttempt(record));
    return this.queued(() =>
      inTransaction(this.database, async () => {
        const changes = await this.database.run(
          `INSERT INTO terminal_attempts
             (version, bank_state, posting_state, payload, business_id, executor_id, attempt_id)
           VALUES (?, ?, ?, ?, ?, ?, ?) ON CONFLICT DO NOTHING`,
          [...this.columns(record), ...this.key(record.intent.attemptId)],
        );
        // `ON CONFLICT DO NOTHING` changes no row when the key exists, so a duplicate gives 0 and
        // the result is false.
        return changes === 1;
      }),
    );
  }

  /** Returns false, and changes nothing, if the stored record no longer has the expected version. */
  async compareAndSet(next: TerminalAttempt, expectedVersion: number) {
    const record = this.checked(next);
    // The new record must be exactly one version ahead: with `expectedVersion` 3, only a record of
    // version 4 is accepted. An expected version of 0 or 2.5 is an error, not a lost race, so it
    // throws instead of returning false.
    const isExpected = Number.isSafeInteger(expectedVersion) && expectedVersion >= 1;
    if (!isExpected || record.version !== expectedVersion + 1) {
      throw new Error("BANK_TERMINAL_INVALID_JOURNAL_VERSION");
    }
    return this.queued(() => inTransaction(this.database, () => this.replace(record, expectedVersion)));
  }

  listUnresolved() {
    return this.queued(async () => {
      const rows = await this.database.all<{ payload: string }>(
        `SELECT payload FROM terminal_attempts
           WHERE business_id = ? AND executor_id = ? AND ${IS_OPEN} ORDER BY attempt_id`,
        [this.scope.businessId, this.scope.executorId],
      );
      // The SQL condition only searches text, so the domain function makes the final choice among
      // the rows found. It cannot bring back a row that the SQL left out, so the two rules must
      // change together.
      return rows.map(({ payload }) => this.decode(payload)).filter(isTerminalAttemptUnresolved);
    });
  }

  close() {
    return this.queued(async () => {
      // Set before the database closes, so the journal stays unusable even if closing fails. A
      // second `close` is rejected like any other call.
      this.isClosed = true;
      await this.database.close();
    });
  }

  private queued<T>(task: () => Promise<T>) {
    return this.inTurn(async () => {
      // Checked when the task's turn comes, not when the method is called. Work queued ahead of
      // `close` still runs; work queued behind it is rejected.
      if (this.isClosed) throw new Error("BANK_TERMINAL_JOURNAL_CLOSED");
      return task();
    });
  }

  /**
   * If the app stopped during a purchase, the card may have been charged. Such purchases become "UNKNOWN" and are never
   * sent again.
   */
  private async closeInterruptedPurchases() {
    const rows = await this.database.all<{ payload: string }>(
      `SELECT payload FROM terminal_attempts WHERE business_id = ? AND executor_id = ?
         AND bank_state IN ('ARMED', 'IN_PROGRESS', 'CANCEL_REQUESTED')`,
      [this.scope.businessId, this.scope.executorId],
    );
    for (const { payload } of rows) {
      const attempt = this.decode(payload);
      const next = {
        ...attempt,
        version: attempt.version + 1,
        bankState: "UNKNOWN" as const,
        updatedAt: new Date().toISOString(),
      };
      await this.replace(this.checked(next), attempt.version);
    }
  }

  private async select(attemptId: string) {
    const row = await this.database.first<{ payload: string }>(
      "SELECT payload FROM terminal_attempts WHERE business_id = ? AND executor_id = ? AND attempt_id = ?",
      this.key(attemptId),
    );
    return row && this.decode(row.payload);
  }

  /**
   * Must run inside a queued transaction, so that the record cannot change between reading and
   * writing. A missing record or another version returns false, whereas a change that the domain
   * rules forbid throws.
   */
  private async replace(next: TerminalAttempt, expectedVersion: number) {
    const stored = await this.select(next.intent.attemptId);
    if (stored?.version !== expectedVersion) return false;
    withJournalErrors(() => assertTerminalAttemptUpdate(stored, next));
    const changes = await this.database.run(
      `UPDATE terminal_attempts SET version = ?, bank_state = ?, posting_state = ?, payload = ?
         WHERE business_id = ? AND executor_id = ? AND attempt_id = ? AND version = ?`,
      [...this.columns(next), ...this.key(next.intent.attemptId), expectedVersion],
    );
    return changes === 1;
  }

  /**
   * The order must match the placeholders: business, executor, attempt. Statements that also use
   * `columns` put those values first.
   */
  private key(attemptId: string) {
    return [this.scope.businessId, this.scope.executorId, attemptId];
  }

  private columns(record: TerminalAttempt) {
    return [record.version, record.bankState, record.postingState, JSON.stringify(record)];
  }

  private decode(payload: string) {
    return this.checked(JSON.parse(payload));
  }

  /**
   * Callers must go on with the returned record, which is the projection and not the value passed
   * in. `decode` uses the same check, so a stored record of another executor is refused too.
   */
  private checked(value: unknown) {
    const record = withJournalErrors(() => projectTerminalAttempt(value));
    if (record.intent.executorId !== this.scope.executorId) {
      throw new Error("BANK_TERMINAL_EXECUTOR_SCOPE_CONFLICT");
    }
    return record;
  }
}

export async function openBankTerminalJournal(scope: TerminalRuntimeScope) {
  // Accepts 1 to 100 ASCII letters, digits, underscores or hyphens: "shop_1" passes, while an
  // empty ID or "shop 1" is refused before a database is opened.
  const isId = (id: string) => /^[A-Za-z0-9_-]{1,100}$/.test(id);
  if (!isId(scope.businessId) || !isId(scope.executorId)) throw new Error("BANK_TERMINAL_INVALID_SCOPE");
  const { phone } = terminalRun();
  if (!phone) throw new Error("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
  const database = await phone.openDatabase(JOURNAL_FILE);
  const journal = new SqliteBankTerminalJournal(database, scope);
  try {
    await journal.initialize();
  } catch (error) {
    // A failure to close is ignored here so that the caller receives the error that stopped
    // `initialize`.
    await database.close().catch(() => {});
    throw error;
  }
  return journal;
}
