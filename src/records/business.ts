/*
 * Reads and edits the profile of the current business, and reads the catalog of business
 * categories. Replies pass through `readReply` before they reach the query cache. A saved profile
 * goes to two places: the query cache, and the session store, which keeps its own copy of some of
 * the fields. Both are written before the refetches start, so screens can show the saved values
 * without waiting for the network.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { attentionKeys, storeGuideKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { label, listOrEmpty, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { type BusinessMembership, useBusinessStore } from "@/core/session/business-store";
import { showFailure } from "@/ui/toast";

/** How the current business presents itself. */
export type BusinessProfile = {
  id: string;
  name: string;
  slug: string;
  logoUrl?: string | null;
  description?: string | null;
  keywords?: string | null;
  updatedAt?: string;
  storeTitle?: string | null;
  /** The shop's line of business, as free text in Persian. */
  storeCategory?: string | null;
  phone?: string | null;
};

/** Only the changed fields; null clears a text or removes the logo. */
export type BusinessProfilePatch = { name?: string } & Partial<
  Record<"storeTitle" | "storeCategory" | "phone" | "description" | "logoUrl", string | null>
>;

/**
 * The other keys start with `all`, so invalidating `all` reaches the profile and the catalog
 * together.
 */
export const businessProfileKeys = {
  all: ["business", "profile"] as const,
  current: () => ["business", "profile", "current"] as const,
  categoryCatalog: () => ["business", "profile", "category-catalog"] as const,
};

const SAVE_FAILED = "ثبت اطلاعات فروشگاه انجام نشد";
const PROFILE_FRESH_MS = 30_000;
/**
 * One hour, against 30 seconds for the profile: within that time, a newly mounted screen uses the
 * cached catalog without a request.
 */
const CATALOG_FRESH_MS = 3_600_000;

const readProfile = record<BusinessProfile>({ id: text, name: text });

type Options = { enabled?: boolean };

export function useBusinessProfile({ enabled = true }: Options = {}) {
  return useQuery({
    queryKey: businessProfileKeys.current(),
    queryFn: async () =>
      readReply(await api.v0.business.current.get(), "دریافت اطلاعات فروشگاه انجام نشد", readProfile).payload,
    enabled,
    staleTime: PROFILE_FRESH_MS,
    retry: 1,
  });
}

export function useBusinessCategoryCatalog({ enabled = true }: Options = {}) {
  return useQuery({
    queryKey: businessProfileKeys.categoryCatalog(),
    queryFn: async () => {
      const result = await api.v0.seo["business-category-catalog"].get();
      return readReply(
        result,
        "دریافت دسته‌بندی‌های کسب‌وکار انجام نشد",
        listOrEmpty(record<{ name: string }>({ name: label })),
      ).payload;
    },
    enabled,
    staleTime: CATALOG_FRESH_MS,
    retry: 1,
  });
}

/** The mutation also waits for a refetch of the home tab's data that depends on the profile. */
export function useUpdateBusinessProfile() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (patch: BusinessProfilePatch) =>
      readReply(await api.v0.business.current.patch(patch), SAVE_FAILED, readProfile).payload,
    // The reply itself is cached first, so the saved profile stays visible even if the refetch
    // that follows fails. Returning the promise is what keeps the mutation pending; without
    // `return`, it would finish at once.
    onSuccess: (profile) => {
      syncBusinessStore(profile);
      client.setQueryData(businessProfileKeys.current(), profile);
      return refreshed(
        [businessProfileKeys.current(), attentionKeys.attention(), storeGuideKeys.setup()].map((queryKey) =>
          client.refetchQueries({ queryKey }),
        ),
      );
    },
    onError: showFailure,
  });
}

/** Copies the profile to the store that headers and lists use, unless the user has switched to another business. */
function syncBusinessStore(profile: BusinessProfile) {
  const { currentBusiness, currentRole, businesses, setCurrentBusiness, setBusinesses } =
    useBusinessStore.getState();
  // This also returns when there is no current business, because `undefined` never equals the
  // profile's id.
  if (currentBusiness?.id !== profile.id) return;
  // An absent logo, description or keywords becomes null, so that spreading over the old business
  // overwrites a former value instead of leaving `undefined` there.
  const { name, slug, logoUrl = null, description = null, keywords = null } = profile;
  const updatedAt = profile.updatedAt ?? currentBusiness.updatedAt;
  const business = { ...currentBusiness, name, slug, logoUrl, description, keywords, updatedAt };
  setCurrentBusiness(business, currentRole);
  const isOurs = (one: BusinessMembership) => one.business.id === profile.id;
  // If the list has no membership for this business, it is left untouched rather than extended.
  if (!businesses.some(isOurs)) return;
  setBusinesses(
    businesses.map((one) => (isOurs(one) ? { ...one, business: { ...one.business, ...business } } : one)),
  );
}
