import { Toast } from "@/ui/toast";
import { tm } from "./kit/messages";
import type { TerminalPhone } from "./phone";
import { DATABASE_DAMAGE } from "./sqlite";

export const JOURNAL_FILE = "bank-terminal-journal-v1.db";
export const LOCAL_STATE_FILE = "bank-terminal-workflows-v1.db";

/**
 * A damaged file would stop every sale and the sign-out on this phone for good. It is kept under another name, a new
 * one begins, and the user hears that earlier payments have to be checked on the terminal.
 */
export async function setDamagedFilesAside(phone: TerminalPhone) {
  const isJournalDamaged = await isDamaged(phone, JOURNAL_FILE);
  if (!isJournalDamaged && !(await isDamaged(phone, LOCAL_STATE_FILE))) return;
  // Work whose payments the journal has forgotten could never be brought to an end, so the local state goes with it.
  await phone.setAside(LOCAL_STATE_FILE);
  if (isJournalDamaged) await phone.setAside(JOURNAL_FILE);
  Toast.show({ type: "warning", text1: tm.storeRenewed, duration: 60_000 });
}

/** A file that is merely busy, or a full phone, passes its error on. */
async function isDamaged(phone: TerminalPhone, name: string) {
  try {
    const database = await phone.openDatabase(name);
    try {
      const found = await database.first<{ quick_check: string }>("PRAGMA quick_check(1)", []);
      return found?.quick_check !== "ok";
    } finally {
      await database.close().catch(() => {});
    }
  } catch (error) {
    if (DATABASE_DAMAGE.test(String(error))) return true;
    throw error;
  }
}
