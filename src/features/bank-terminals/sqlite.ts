/** SQLite's error messages for a damaged file. */
export const DATABASE_DAMAGE = /file is not a database|disk image is malformed/;

type SqliteValue = string | number | null;

/** One connection to a database file. Each time the file is opened, a new connection is created. */
export type SqliteDatabase = {
  exec: (script: string) => Promise<void>;
  first: <Row>(sql: string, values: SqliteValue[]) => Promise<Row | null>;
  all: <Row>(sql: string, values: SqliteValue[]) => Promise<Row[]>;
  /** Returns the number of changed rows. */
  run: (sql: string, values: SqliteValue[]) => Promise<number>;
  close: () => Promise<void>;
};

/** Takes the write lock at the start, so that no other connection can change what the task has read. */
export async function inTransaction<T>(database: SqliteDatabase, task: () => Promise<T>) {
  await database.exec("BEGIN IMMEDIATE");
  try {
    const result = await task();
    await database.exec("COMMIT");
    return result;
  } catch (error) {
    await database.exec("ROLLBACK").catch(() => {});
    throw error;
  }
}
