import AsyncStorage from "@react-native-async-storage/async-storage";

const STORAGE_KEY = "app-install-id";
let task: Promise<string | null> | undefined;

/** Returns this installation's id, which a sign-out does not change. Null until the next start if storage fails. */
export function getInstallId(): Promise<string | null> {
  task ??= readOrMakeInstallId().catch(() => null);
  return task;
}

async function readOrMakeInstallId(): Promise<string> {
  const stored = await AsyncStorage.getItem(STORAGE_KEY);
  if (stored) return stored;
  const id = Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join("");
  await AsyncStorage.setItem(STORAGE_KEY, id);
  return id;
}
