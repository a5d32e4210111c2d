/*
 * Turns the update module's properties and its recent log into plain strings that a screen can
 * list as they are. If the log cannot be read, the rows are still returned, with one message in
 * place of the log lines.
 */
import { APP_VERSION } from "@/core/app-version";
import { updatesModule } from "@/core/reports/native-modules";
import { getOtaChannel } from "@/core/reports/updates";

const LOG_SPAN_MS = 60 * 60_000;
const LOG_LINES = 30;
const NONE = "—";

export type UpdateStatus = { rows: [label: string, value: string][]; log: string[] };

/** Returns what the updates module reports about the running code, or null if there is no such module. */
export async function readUpdateStatus(): Promise<UpdateStatus | null> {
  const updates = updatesModule();
  if (!updates) return null;
  return {
    rows: [
      ["updateId", updates.updateId ?? "— (embedded)"],
      ["runtimeVersion", updates.runtimeVersion ?? NONE],
      ["channel", getOtaChannel()],
      ["isEmbeddedLaunch", String(updates.isEmbeddedLaunch)],
      ["createdAt", updates.createdAt?.toISOString() ?? NONE],
      ["checkAutomatically", updates.checkAutomatically ?? NONE],
      ["appVersion", APP_VERSION || NONE],
    ],
    log: await updates.readLogEntriesAsync(LOG_SPAN_MS).then(
      (entries) => formatUpdateLog(entries),
      () => ["خواندن گزارش سرویس به‌روزرسانی در دسترس نیست."],
    ),
  };
}

type LogEntry = { timestamp: number; code: string; message: string };

/**
 * A negative start keeps the last 30 entries, or all of them if there are fewer. The slice of the
 * ISO text leaves the time of day in UTC, such as 09:08:07.
 */
function formatUpdateLog(entries: LogEntry[]): string[] {
  return entries
    .slice(-LOG_LINES)
    .map(
      ({ timestamp, code, message }) =>
        `${new Date(timestamp).toISOString().slice(11, 19)} ${code}: ${message}`,
    );
}
