import { Database } from "node-sqlite3-wasm";
import type { SqliteDatabase } from "@/features/bank-terminals/sqlite";

/** Opens a real SQLite database with the same interface as the driver on phones. */
export function openTestDatabase(path: string): SqliteDatabase {
  const database = new Database(path);
  return {
    exec: async (script) => database.exec(script),
    first: async <Row>(sql: string, values: (string | number | null)[]) =>
      database.get(sql, values) as Row | null,
    all: async <Row>(sql: string, values: (string | number | null)[]) => database.all(sql, values) as Row[],
    run: async (sql, values) => database.run(sql, values).changes,
    close: async () => database.close(),
  };
}
