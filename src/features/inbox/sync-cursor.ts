import AsyncStorage from "@react-native-async-storage/async-storage";
import { useBusinessStore } from "@/core/session/business-store";

/** The last cursor saved or read, with its storage key. */
let held: { key: string; cursor: string } | null = null;

const currentKey = () =>
  `conversations:sync-cursor:${useBusinessStore.getState().currentBusinessId ?? "none"}`;

/** Saves the current shop's sync cursor. The next resync fetches only the conversation changes after this cursor. */
export async function rememberSyncCursor(cursor: string): Promise<void> {
  const key = currentKey();
  held = { key, cursor };
  // Ignore a failure, because it only makes the next start fetch some changes again, or the whole inbox.
  await AsyncStorage.setItem(key, cursor).catch(() => {});
}

export async function readSyncCursor(): Promise<string | null> {
  const key = currentKey();
  if (held?.key === key) return held.cursor;
  const cursor = await AsyncStorage.getItem(key).catch(() => null);
  if (cursor) held = { key, cursor };
  return cursor;
}
