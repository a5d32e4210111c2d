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
 * Renames the database file last. If the app exits in between, the next start finds the old file and renames it again;
 * a new database could otherwise end up next to the old one's write-ahead log.
 */
export async function setExpoDatabaseAside(name: string) {
  const { File, Paths } = await import("expo-file-system");
  const kept = `damaged-${Date.now()}-${name}`;
  for (const part of ["-wal", "-shm", ""]) {
    const file = new File(Paths.document, "SQLite", name + part);
    if (file.exists) file.rename(kept + part);
  }
}
