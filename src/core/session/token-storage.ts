import AsyncStorage from "@react-native-async-storage/async-storage";
import { openSecureStore, type SecureStore } from "./secure-store";

const KEYS = ["userToken", "tokenExpiresAt"] as const;
type Key = (typeof KEYS)[number];

/** The keychain, opened once per start of the app; null if there is none or it has failed. */
let opening: Promise<SecureStore | null> | undefined;
let failedStore: SecureStore | undefined;
/** Values that were written while the keychain could not be used. */
const memory = new Map<Key, string>();

export async function storeAuthSession(token: string, expiresAt: number): Promise<void> {
  await Promise.all([
    writeAuthValue("userToken", token),
    writeAuthValue("tokenExpiresAt", String(expiresAt)),
  ]);
}

export async function clearAuthSession(): Promise<void> {
  await Promise.all(KEYS.map((key) => writeAuthValue(key, null)));
}

export function getStoredAuthToken(): Promise<string | null> {
  return readWithMigration("userToken");
}

export async function getStoredTokenExpiresAt(): Promise<number | null> {
  const expiresAt = Number.parseInt((await readWithMigration("tokenExpiresAt")) ?? "", 10);
  return Number.isNaN(expiresAt) ? null : expiresAt;
}

function getSecureStore(): Promise<SecureStore | null> {
  opening ??= openSecureStore().catch(() => null);
  return opening;
}

function disableSecureStoreForSession(store: SecureStore) {
  failedStore = store;
  opening = Promise.resolve(null);
}

async function readWithMigration(key: Key): Promise<string | null> {
  const store = await getSecureStore();
  if (!store) return readWithoutSecureStore(key);
  let value: string | null;
  try {
    // On some phones, a read fails now and then, and a second one succeeds.
    value = await store.getItemAsync(key).catch(() => store.getItemAsync(key));
  } catch {
    disableSecureStoreForSession(store);
    return readWithoutSecureStore(key);
  }
  if (value !== null) return value;

  // Earlier versions of the app kept the session in key-value storage.
  const oldCopy = await AsyncStorage.getItem(key);
  if (oldCopy === null) return null;
  try {
    await store.setItemAsync(key, oldCopy);
    await AsyncStorage.removeItem(key);
  } catch {
    disableSecureStoreForSession(store);
    memory.set(key, oldCopy);
  }
  return oldCopy;
}

async function readWithoutSecureStore(key: Key): Promise<string | null> {
  return memory.get(key) ?? AsyncStorage.getItem(key);
}

async function writeAuthValue(key: Key, value: string | null): Promise<void> {
  const store = await getSecureStore();
  if (store) {
    try {
      if (value === null) await store.deleteItemAsync(key);
      else await store.setItemAsync(key, value);
      await AsyncStorage.removeItem(key);
      return;
    } catch {
      disableSecureStoreForSession(store);
    }
  }
  // Delete an older session from the keychain, or the next start would restore it under another user's name.
  await failedStore?.deleteItemAsync(key).catch(() => {});
  if (value === null) memory.delete(key);
  else memory.set(key, value);
  await AsyncStorage.removeItem(key);
}
