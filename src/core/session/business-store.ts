/*
 * Holds the businesses a user belongs to and the one that is selected, and keeps both across
 * restarts. The selection also lives in the server's session, so `selectBusiness` changes it there
 * first and copies the result here. If the reply leaves doubt, it asks the server what is
 * selected. Requests note the `session` counter when they start and drop their reply if the state
 * was cleared meanwhile. Loading and selecting share `isLoading`.
 */
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { businessesForPicker, type SandboxFields } from "@/domain/sandbox/businesses";
import { GENERIC_ERROR_MESSAGE } from "../errors";
import { api, withToken } from "../http/api";
import { isRefused, readReply } from "../http/reply";
import { leaveBusiness, markBusinessSelectionRecovered } from "../http/session-reaction";
import { list, nullable, orNull, record, text } from "../http/shape";
import { logError } from "../log";
import { persistStorage, useRestored } from "../storage";
import { withTerminalContextChange } from "../terminal-guard";
import { shopStartSession } from "./shop-start-session";

export type BusinessSummary = SandboxFields & {
  id: string;
  name: string;
  slug: string;
  active: boolean;
  logoUrl?: string | null;
  faviconUrl?: string | null;
  description?: string | null;
  keywords?: string | null;
  createdAt?: string;
  updatedAt?: string;
  planExpiresAt?: string | null;
};

export type BusinessMembership = {
  businessId: string;
  business: BusinessSummary;
  role: string;
  roleKey?: string | null;
  adminId: number;
  createdAt?: string;
};

type BusinessFields = {
  currentBusiness: BusinessSummary | null;
  currentBusinessId: string | null;
  currentRole: string | null;
  businesses: BusinessMembership[];
  /** The user may not use the mobile app in any of their businesses. */
  mobileAccessDenied: boolean;
  isLoading: boolean;
  isLoaded: boolean;
  /** The error of the last load of `businesses`, or null. */
  loadError: unknown;
};

type BusinessStore = BusinessFields & {
  setCurrentBusiness: (business: BusinessSummary | null, role?: string | null) => void;
  setBusinesses: (businesses: BusinessMembership[]) => void;
  selectBusiness: (businessId: string, token: string) => Promise<boolean>;
  loadBusinesses: (token: string) => Promise<void>;
  clearCurrentBusiness: () => void;
  clearBusinessState: () => void;
  getBusinessById: (businessId: string) => BusinessMembership | undefined;
  hasMultipleBusinesses: () => boolean;
  needsBusinessSelection: () => boolean;
};

/**
 * The three fields change together, so that a role or an id never outlives its business.
 */
const NO_BUSINESS = { currentBusiness: null, currentBusinessId: null, currentRole: null };
const INITIAL: BusinessFields = {
  ...NO_BUSINESS,
  businesses: [],
  mobileAccessDenied: false,
  isLoading: false,
  isLoaded: false,
  loadError: null,
};

const readMemberships = list(record<BusinessMembership>({ business: record() }));

const readSelection = record<{ role: string | null }>({ role: orNull(text) });

/**
 * No selected business is a valid answer. A selected one must have an id, because `selectBusiness`
 * compares it with the one it asked for.
 */
const readSession = record<{ currentBusiness: BusinessSummary | null }>({
  currentBusiness: nullable(record<BusinessSummary>({ id: text })),
});

/** Returns the business that is selected in the server's session. */
export async function sessionBusiness(token: string): Promise<BusinessSummary | null> {
  const result = await api.v0.auth.profile.get(withToken(token));
  return readReply(result, GENERIC_ERROR_MESSAGE, readSession).payload.currentBusiness;
}

/** Incremented when the state is cleared, so that late replies to the previous user's requests are ignored. */
let session = 0;

export const useBusinessStore = create<BusinessStore>()(
  persist(
    (set, get) => ({
      ...INITIAL,

      setCurrentBusiness: (business, role = null) => {
        // Only a real choice counts as recovered. Setting null does not.
        if (business) markBusinessSelectionRecovered();
        set({ currentBusiness: business, currentBusinessId: business?.id || null, currentRole: role });
      },

      setBusinesses: (businesses) => set({ businesses, isLoaded: true }),

      loadBusinesses: async (token) => {
        // Also returns while `selectBusiness` is at work, because both use this flag. The caller
        // gets no sign that nothing was loaded.
        if (get().isLoading) return;
        const asked = session;
        set({ isLoading: true });
        const result = await api.v0.auth.businesses.get(withToken(token));
        // If the counter was 3 at the request and is 4 now, the reply belongs to a cleared state.
        // `isLoading` was reset by the clearing and may already belong to a newer request.
        if (asked !== session) return;
        try {
          const { payload, sent } = readReply(result, GENERIC_ERROR_MESSAGE, readMemberships);
          // Only a literal true denies access. A reply without the field allows it.
          const mobileAccessDenied = sent.mobileAccessDenied === true;
          set({ businesses: payload, mobileAccessDenied, isLoaded: true, loadError: null });
        } catch (error) {
          logError("Failed to load businesses:", error);
          // The businesses from an earlier load stay in place, so a failed refresh does not empty
          // the list.
          set({ loadError: error });
        }
        set({ isLoading: false });
      },

      selectBusiness: async (businessId, token) => {
        const asked = session;
        // Choosing the current business again still goes to the server, which may have lost the
        // selection.
        const isCurrent = businessId === get().currentBusinessId;
        const select = async () => {
          const result = await api.v0.auth["select-business"].post({ businessId }, withToken(token));
          if (asked !== session) return false;
          try {
            const { payload } = readReply(result, GENERIC_ERROR_MESSAGE, readSelection);
            // The reply brings only the role, so the business comes from the loaded list. If it is
            // not in there, the id is set without the details.
            set({
              currentBusiness: get().getBusinessById(businessId)?.business ?? null,
              currentBusinessId: businessId,
              currentRole: payload.role,
            });
            markBusinessSelectionRecovered();
          } catch (error) {
            // After a refusal the server has not switched, and a failed repeat of the current
            // choice changes nothing here. Neither needs the question below.
            if (isCurrent || isRefused(error)) throw error;
            // The server may have switched anyway, so ask which business is selected there. Otherwise, the next save
            // could go to a business that is not on the screen.
            const there = await sessionBusiness(token).catch(() => null);
            if (asked !== session) return false;
            // Say the user goes from "a" to "b" and the reply is lost. If the server names "b",
            // the switch counts as done. If it names "a", the store shows "a" and the result is
            // false. If this question fails too, no business is selected, and the user has to
            // choose again.
            get().setCurrentBusiness(there, there && get().getBusinessById(there.id)?.role);
            if (there?.id !== businessId) throw error;
          }
          // Reached only if the server accepted the choice or named this business itself.
          shopStartSession.markSure();
          return true;
        };

        set({ isLoading: true });
        try {
          // The terminal guard is needed only if the business really changes. The await keeps
          // errors inside this try and holds back the `finally` until the request is done.
          return await (isCurrent ? select() : withTerminalContextChange(select, businessId));
        } catch (error) {
          logError("Failed to select business:", error);
          // Callers learn of a failure only through false. `loadError` is for the list and stays
          // unchanged.
          return false;
        } finally {
          // After a clearing, the flag may belong to a request of the next user.
          if (asked === session) set({ isLoading: false });
        }
      },

      // Keeps the list of businesses, so `needsBusinessSelection` can become true and the user can
      // choose again.
      clearCurrentBusiness: () => set(NO_BUSINESS),

      clearBusinessState: () => {
        // Goes up before the state changes, because subscribers run inside `set`, and a request
        // started there must already get the new number.
        session += 1;
        set(INITIAL);
      },

      getBusinessById: (businessId) =>
        get().businesses.find((membership) => membership.businessId === businessId),

      hasMultipleBusinesses: () => businessesForPicker(get().businesses).length > 1,

      // False until a list has been loaded, and also for a user without any business, who has
      // nothing to choose from.
      needsBusinessSelection: () => {
        const { isLoaded, businesses, currentBusinessId } = get();
        return isLoaded && businesses.length > 0 && !currentBusinessId;
      },
    }),
    {
      name: "business-storage",
      storage: persistStorage(),
      // Leaves out what is true only for the moment. A stored `isLoading` of true, for example,
      // would make `loadBusinesses` return at once after a restart.
      partialize: ({ currentBusiness, currentBusinessId, currentRole, businesses, isLoaded }) => ({
        currentBusiness,
        currentBusinessId,
        currentRole,
        businesses,
        isLoaded,
      }),
    },
  ),
);

// Hands the HTTP layer a way to drop the selected business without ending the session.
leaveBusiness.fill(() => useBusinessStore.getState().clearCurrentBusiness());

/** Whether the stored choice of a business has been restored. Until then, "no current business" means nothing. */
export function useBusinessRestored(): boolean {
  return useRestored(useBusinessStore);
}

/**
 * Selects one field, so a component renders again only when the id changes, not at each load.
 */
export const useBusinessId = () => useBusinessStore((state) => state.currentBusinessId);
