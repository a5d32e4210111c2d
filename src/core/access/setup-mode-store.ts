import { create } from "zustand";
import { persist } from "zustand/middleware";
import { asRecord } from "../errors";
import { api } from "../http/api";
import { useAuth } from "../session/auth-store";
import { useBusinessId, useBusinessStore } from "../session/business-store";
import { shopStartSession } from "../session/shop-start-session";
import { persistStorage } from "../storage";
import { within } from "../within";
import { useThrottledRefresh } from "./use-throttled-refresh";

const PATIENCE_MS = 8000;

type SetupModeStore = {
  statusByBusiness: Record<string, string>;
  chatByBusiness: Record<string, string>;
  /** The business whose last status request failed. */
  failedFor: string | null;
  refresh: (businessId: string) => Promise<void>;
  setChat: (businessId: string, chatId: string) => void;
};

/**
 * The business whose status could not be read because the server's session may have been switching to another business.
 * Once that is settled, the status is requested again, as without it the app would stay on its loading screen.
 */
let businessToRecheck: string | null = null;

/** The access status of each business, "setup" while it is being set up, and the id of the chat that sets it up. */
export const useSetupModeStore = create<SetupModeStore>()(
  persist(
    (set, get) => ({
      statusByBusiness: {},
      chatByBusiness: {},
      failedFor: null,

      refresh: async (businessId) => {
        const generation = shopStartSession.generation();
        const status = shopStartSession.answersFor(businessId) ? await readAccessStatus() : null;
        if (!shopStartSession.answersFor(businessId)) {
          businessToRecheck = businessId;
        } else if (!status) {
          set({ failedFor: businessId });
        } else if (shopStartSession.generation() !== generation) {
          await get().refresh(businessId);
        } else {
          set(({ statusByBusiness, failedFor }) => ({
            statusByBusiness: { ...statusByBusiness, [businessId]: status },
            failedFor: failedFor === businessId ? null : failedFor,
          }));
        }
      },

      setChat: (businessId, chatId) =>
        set(({ chatByBusiness }) => ({ chatByBusiness: { ...chatByBusiness, [businessId]: chatId } })),
    }),
    {
      name: "setup-mode-storage",
      storage: persistStorage(),
      partialize: ({ statusByBusiness, chatByBusiness }) => ({ statusByBusiness, chatByBusiness }),
    },
  ),
);

shopStartSession.onSure(() => {
  const businessId = businessToRecheck;
  businessToRecheck = null;
  if (businessId && businessId === useBusinessStore.getState().currentBusinessId) void refreshSetupMode();
});

async function readAccessStatus(): Promise<string | null> {
  const late = () => ({ data: null });
  const { data } = await within<{ data: unknown }>(PATIENCE_MS, api.v0.subscriptions.current.get(), late);
  const access = asRecord(asRecord(asRecord(data)?.payload)?.access);
  return typeof access?.status === "string" && access.status ? access.status : null;
}

type SetupGate = "open" | "setup" | "pending";

/** Also returns "open" if no status could be loaded, so that a failed request does not lock the user out of the app. */
export function useSetupGate(): SetupGate {
  const { isAuthenticated } = useAuth();
  const businessId = useBusinessId();
  return useSetupModeStore(({ statusByBusiness, failedFor }) => {
    if (!isAuthenticated || !businessId) return "open";
    const status = statusByBusiness[businessId];
    if (status) return status === "setup" ? "setup" : "open";
    return failedFor === businessId ? "open" : "pending";
  });
}

export function useSetupChatId(): string | null {
  const businessId = useBusinessId();
  return useSetupModeStore(({ chatByBusiness }) => (businessId && chatByBusiness[businessId]) || null);
}

export async function refreshSetupMode(): Promise<void> {
  const businessId = useBusinessStore.getState().currentBusinessId;
  if (businessId) await useSetupModeStore.getState().refresh(businessId);
}

/** Keeps the setup status current for as long as the app runs. */
export function useSetupModeSync() {
  const { isAuthenticated } = useAuth();
  const businessId = useBusinessId();
  const refresh = useSetupModeStore((state) => state.refresh);
  useThrottledRefresh(isAuthenticated ? businessId : null, refresh);
}
