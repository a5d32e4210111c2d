import AsyncStorage from "@react-native-async-storage/async-storage";
import { useBusinessStore } from "@/core/session/business-store";

/** The last cursor written or read, with the key it belongs to. */
let held: { key: string; cursor: string } | null = null;

const currentKey = () =>
  `conversations:sync-cursor:${useBusinessStore.getState().currentBusinessId ?? "none"}`;

/** Saves how far this phone has read the changes of the current shop's conversations. */
export async function rememberSyncCursor(cursor: string): Promise<void> {
  const key = currentKey();
  held = { key, cursor };
  // Failures are ignored: the next start then reads older changes again, or the whole inbox.
  await AsyncStorage.setItem(key, cursor).catch(() => {});
}

export async function readSyncCursor(): Promise<string | null> {
  const key = currentKey();
  if (held?.key === key) return held.cursor;
  const cursor = await AsyncStorage.getItem(key).catch(() => null);
  if (cursor) held = { key, cursor };
  return cursor;
}
