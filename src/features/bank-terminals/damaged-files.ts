import { Toast } from "@/ui/toast";
import { tm } from "./kit/messages";
import type { TerminalPhone } from "./phone";
import { DATABASE_DAMAGE } from "./sqlite";

export const JOURNAL_FILE = "bank-terminal-journal-v1.db";
export const LOCAL_STATE_FILE = "bank-terminal-workflows-v1.db";

/**
 * Renames damaged database files, so that new ones are created, and tells the user to check earlier payments on the
 * terminal. Otherwise a damaged file would permanently block all sales and the sign-out on this phone.
 */
export async function setDamagedFilesAside(phone: TerminalPhone) {
  const isJournalDamaged = await isDamaged(phone, JOURNAL_FILE);
  if (!isJournalDamaged && !(await isDamaged(phone, LOCAL_STATE_FILE))) return;
  // Also if only the journal is damaged: without its payment attempts, the local state's checkouts could never end.
  await phone.setAside(LOCAL_STATE_FILE);
  if (isJournalDamaged) await phone.setAside(JOURNAL_FILE);
  Toast.show({ type: "warning", text1: tm.storeRenewed, duration: 60_000 });
}

/** Whether the file is damaged. Rethrows errors with another cause, such as a locked file or a full disk. */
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
