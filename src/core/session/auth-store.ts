/*
 * Holds the signed-in session in memory and keeps a copy on the phone, so that a restart can
 * restore it. While `initialized` is false, `useAuth` starts the read, which accepts the stored
 * session only if token, expiry and user fit together. A login stores first and changes the memory
 * afterwards. A sign-out goes the other way: it empties the memory at once and then the storage.
 * `login` does not throw when storing fails, so its callers need `assertSignedIn` to notice.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { useEffect } from "react";
import { create } from "zustand";
import { asRecord } from "../errors";
import { endSession } from "../http/session-reaction";
import { logError } from "../log";
import { readJson, writeJson } from "../storage";
import { withTerminalContextChange } from "../terminal-guard";
import { useBusinessStore } from "./business-store";
import { forgetDeviceOnServer } from "./device-farewell";
import {
  clearAuthSession,
  getStoredAuthToken,
  getStoredTokenExpiresAt,
  storeAuthSession,
} from "./token-storage";

export const USER_DATA_KEY = "userData";
const NOT_STORED_MESSAGE = "ورود روی گوشی ذخیره نشد. کمی فضا در گوشی خالی کنید و دوباره وارد شوید.";

export type AuthUser = { id: number; firstName: string; lastName: string; mobile?: string; role: "ADMIN" };

type AuthFields = {
  user: AuthUser | null;
  token: string | null;
  tokenExpiresAt: number | null;
  isAuthenticated: boolean;
  /** True until the stored session has been read. */
  loading: boolean;
  /** For developers. Screens show their own messages. */
  error: string | null;
  initialized: boolean;
};

type AuthStore = AuthFields & {
  loadAuthState: () => Promise<void>;
  login: (token: string, expiresAt: number, user: AuthUser) => Promise<void>;
  updateUser: (user: AuthUser) => Promise<void>;
  logout: (options?: { skipPushUnregister?: boolean }) => Promise<void>;
  clearAuthState: () => Promise<void>;
};

/**
 * Counts as initialized, because a cleared session is a known one. `signedIn` builds on it too,
 * which also resets an old error.
 */
const SIGNED_OUT: AuthFields = {
  user: null,
  token: null,
  tokenExpiresAt: null,
  isAuthenticated: false,
  loading: false,
  error: null,
  initialized: true,
};

/** The sign-out in progress. On a slow connection it takes some seconds, and a second tap must not start another. */
let signingOut: Promise<void> | undefined;

/**
 * Starts without a user but not yet initialized, so that screens can tell "not read yet" from
 * "signed out".
 */
export const useAuthStore = create<AuthStore>()((set, get) => ({
  ...SIGNED_OUT,
  loading: true,
  initialized: false,

  loadAuthState: async () => {
    try {
      const [token, expiresAt, user] = await Promise.all([
        getStoredAuthToken(),
        getStoredTokenExpiresAt(),
        readJson(USER_DATA_KEY),
      ]);
      const now = Date.now();
      // With an expiry of 1000, the session is restored at 999 and cleared at 1001.
      if (token && expiresAt && expiresAt > now && user !== null) {
        // A stored user without a usable id would break code that relies on it, so the whole
        // session goes, token included.
        if (isAuthUser(user)) set(signedIn(token, expiresAt, user));
        else await get().clearAuthState();
      } else if (token && expiresAt !== null && expiresAt < now) {
        await get().clearAuthState();
      } else {
        // Something is missing, such as the token after a first install. Nothing is deleted, and
        // the read only counts as finished.
        set({ loading: false, initialized: true });
      }
    } catch (error) {
      logError("Error loading auth state:", error);
      // Marked as initialized even on failure, otherwise code that waits for the session would
      // wait forever.
      set({ error: "Failed to load authentication state", loading: false, initialized: true });
    }
  },

  login: async (token, expiresAt, user) => {
    try {
      // Both writes must succeed before the memory changes. If one fails, the session in memory
      // stays as it was.
      await Promise.all([storeAuthSession(token, expiresAt), writeJson(USER_DATA_KEY, user)]);
      set(signedIn(token, expiresAt, user));
    } catch (error) {
      logError("Error saving auth state:", error);
      set({ error: "Failed to save authentication state", initialized: true });
    }
  },

  updateUser: async (user) => {
    try {
      await writeJson(USER_DATA_KEY, user);
      set({ user, initialized: true });
    } catch (error) {
      logError("Error updating user data:", error);
      set({ error: "Failed to update user data" });
    }
  },

  logout: async ({ skipPushUnregister = false } = {}) => {
    const clear = async () => {
      // Do this first: the requests need the session token, which is cleared below.
      if (!skipPushUnregister) await forgetDeviceOnServer();
      // Clear both synchronously, otherwise screens would render a user without a business and ask for a business.
      useBusinessStore.getState().clearBusinessState();
      await get().clearAuthState();
    };
    // The server has already ended the session, so this path neither waits for a running sign-out
    // nor goes through the terminal guard.
    if (skipPushUnregister) return clear();
    // A second tap waits for the same promise. It is dropped at the end, whether it succeeded or
    // failed, so a later sign-out starts afresh.
    signingOut ??= withTerminalContextChange(clear).finally(() => {
      signingOut = undefined;
    });
    await signingOut;
  },

  clearAuthState: async () => {
    // Comes before the first await, so subscribers drop the old user's data before the slower
    // storage is emptied. If that fails, the memory stays signed out.
    set(SIGNED_OUT);
    try {
      await Promise.all([clearAuthSession(), AsyncStorage.removeItem(USER_DATA_KEY)]);
    } catch (error) {
      logError("Error clearing auth state:", error);
    }
  },
}));

// Hands the local sign-out to the HTTP layer when this module loads.
endSession.fill(logoutFromAuthStore);

export function useAuth() {
  const { initialized, loadAuthState, ...auth } = useAuthStore();
  useEffect(() => {
    if (!initialized) void loadAuthState();
  }, [initialized, loadAuthState]);
  // `initialized` is left out of the result. Components read `loading` instead.
  return { ...auth, refreshAuthState: loadAuthState };
}

/** Signs out on this phone only, because the server has already ended the session. */
export function logoutFromAuthStore(): Promise<void> {
  return useAuthStore.getState().logout({ skipPushUnregister: true });
}

export function isAuthenticatedNow(): boolean {
  return useAuthStore.getState().isAuthenticated;
}

/** Throws if `login` could not store the session, which it does not report. The next start would find no session. */
export function assertSignedIn(token: string) {
  // Compares the token and not `isAuthenticated`, because after a failed login with token "b" an
  // older session with "a" may still be in memory.
  if (useAuthStore.getState().token !== token) throw new Error(NOT_STORED_MESSAGE);
}

/**
 * Null also while the session is still being read, so null alone does not prove a sign-out.
 */
export function currentAdminId(): number | null {
  const { isAuthenticated, user } = useAuthStore.getState();
  return isAuthenticated && user ? user.id : null;
}

function signedIn(token: string, tokenExpiresAt: number, user: AuthUser): AuthFields {
  return { ...SIGNED_OUT, user, token, tokenExpiresAt, isAuthenticated: true };
}

/**
 * Checks only that the id is a number other than 0 or NaN. The names and the role are taken as
 * stored.
 */
function isAuthUser(value: unknown): value is AuthUser {
  const id = asRecord(value)?.id;
  return typeof id === "number" && Boolean(id);
}
