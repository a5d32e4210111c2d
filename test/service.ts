import AsyncStorage from "@react-native-async-storage/async-storage";
import { API_URL } from "@/core/http/server-address";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { openSecureStore } from "@/core/session/secure-store";
import type { SampleUser } from "../local-service/sample/people";
import { createService } from "../local-service/service";

/** Connects the app's real HTTP client to a fresh service in the same process. */
export function startService() {
  const service = createService();
  const sent: { call: string; headers: Headers }[] = [];
  globalThis.fetch = (input, init) => {
    const request = new Request(input, init);
    const call = `${request.method} ${request.url.slice(API_URL.length)}`;
    sent.push({ call, headers: request.headers });
    const aborted = new Promise<never>((_, reject) => {
      request.signal.addEventListener("abort", () => reject(new DOMException("Aborted", "AbortError")));
    });
    return Promise.race([service.fetch(request), aborted]);
  };

  /** Creates a session for this user and writes it to the phone's storage. The running app does not load it. */
  const storeSession = async (user: SampleUser, businessId?: string) => {
    const session = service.session(user, businessId);
    await AsyncStorage.multiSet(Object.entries(session.local));
    const keychain = await openSecureStore();
    for (const [key, value] of Object.entries(session.tab)) await keychain?.setItemAsync(key, value);
    return session;
  };

  return {
    service,
    sent,
    /** Returns the requests that the app has sent so far, each as a text like "GET /v0/orders". */
    calls: () => sent.map(({ call }) => call),
    storeSession,
    /** Creates a session for this user and loads it into the app, without the sign-in screens. */
    async signIn(user: SampleUser, businessId?: string) {
      const session = await storeSession(user, businessId);
      await useBusinessStore.persist.rehydrate();
      await useAuthStore.getState().loadAuthState();
      return session;
    },
  };
}
