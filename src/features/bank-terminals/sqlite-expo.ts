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
