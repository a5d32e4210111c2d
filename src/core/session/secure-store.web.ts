import type { SecureStore } from "./secure-store";

/** A browser has no keychain: the tab's session storage keeps the session across reloads, until the tab closes. */
export async function openSecureStore(): Promise<SecureStore | null> {
  return {
    getItemAsync: async (key) => window.sessionStorage.getItem(key),
    setItemAsync: async (key, value) => window.sessionStorage.setItem(key, value),
    deleteItemAsync: async (key) => window.sessionStorage.removeItem(key),
  };
}
