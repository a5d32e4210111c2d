export type SecureStore = {
  getItemAsync: (key: string) => Promise<string | null>;
  setItemAsync: (key: string, value: string) => Promise<void>;
  deleteItemAsync: (key: string) => Promise<void>;
};

/** The system's keychain, or null on a phone that has none. */
export async function openSecureStore(): Promise<SecureStore | null> {
  const keychain = await import("expo-secure-store");
  return (await keychain.isAvailableAsync()) ? keychain : null;
}
