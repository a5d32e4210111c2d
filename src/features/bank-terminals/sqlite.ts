/** SQLite names damage in its own words. */
export const DATABASE_DAMAGE = /file is not a database|disk image is malformed/;

type SqliteValue = string | number | null;

/** One connection to a database file. Every opening gets a connection of its own. */
export type SqliteDatabase = {
  exec: (script: string) => Promise<void>;
  first: <Row>(sql: string, values: SqliteValue[]) => Promise<Row | null>;
  all: <Row>(sql: string, values: SqliteValue[]) => Promise<Row[]>;
  /** Gives the number of changed rows. */
  run: (sql: string, values: SqliteValue[]) => Promise<number>;
  close: () => Promise<void>;
};

/** The write lock is taken at the start, so that nothing read inside can be changed by another connection. */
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
