import type { SqliteDatabase } from "./sqlite";

export async function openExpoDatabase(name: string): Promise<SqliteDatabase> {
  const { openDatabaseAsync } = await import("expo-sqlite");
  const database = await openDatabaseAsync(name, { useNewConnection: true });
  return {
    exec: (script) => database.execAsync(script),
    first: (sql, values) => database.getFirstAsync(sql, values),
    all: (sql, values) => database.getAllAsync(sql, values),
    run: async (sql, values) => (await database.runAsync(sql, values)).changes,
    close: () => database.closeAsync(),
  };
}

/**
 * Renames the log files first and the database file last. If the app exits in between, the next start still finds the
 * database file and renames it then. In the opposite order, a new database could be created next to the old log files.
 */
export async function setExpoDatabaseAside(name: string) {
  const { File, Paths } = await import("expo-file-system");
  const kept = `damaged-${Date.now()}-${name}`;
  for (const part of ["-wal", "-shm", ""]) {
    const file = new File(Paths.document, "SQLite", name + part);
    if (file.exists) file.rename(kept + part);
  }
}
