export type SecureStore = {
  getItemAsync: (key: string) => Promise<string | null>;
  setItemAsync: (key: string, value: string) => Promise<void>;
  deleteItemAsync: (key: string) => Promise<void>;
};

/** The system's keychain, or null on a phone that has none. */
export async function openSecureStore(): Promise<SecureStore | null> {
  const keychain: typeof import("expo-secure-store") = require("expo-secure-store");
  if (!(await keychain.isAvailableAsync())) return null;
  // Without this option, restoring a backup on another phone would sign that phone in.
  const options = { keychainAccessible: keychain.WHEN_UNLOCKED_THIS_DEVICE_ONLY };
  return { ...keychain, setItemAsync: (key, value) => keychain.setItemAsync(key, value, options) };
}
