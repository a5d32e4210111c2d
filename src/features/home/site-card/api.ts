/*
 * Provides two queries about the shop's site: its URL and a screenshot of its home page. Both
 * build their cache key from the current business and wait until there is one. Replies pass
 * through readReply with a reader for the expected shape, and missing data becomes null.
 */
import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { nullable, orNull, record, text } from "@/core/http/shape";
import { useBusinessId } from "@/core/session/business-store";

const URL_FRESH_MS = 600_000;
const SHOT_FRESH_MS = 300_000;
/**
 * Used as the polling interval, so a new screenshot is looked for every 20 seconds.
 */
const SHOT_POLL_MS = 20_000;

/**
 * The keys share the prefix "store-site", so invalidating all reaches both queries. The businessId
 * keeps the cached data of different shops apart.
 */
export const storeSiteKeys = {
  all: ["store-site"] as const,
  url: (businessId: string | null) => ["store-site", "url", businessId] as const,
  homeShot: (businessId: string | null) => ["store-site", "home-shot", businessId] as const,
};

type Shot = { imageDataUrl: string | null; generatedAt?: unknown; refreshing?: boolean };

const readStoreUrl = nullable(record<{ storeUrl: string | null }>({ storeUrl: orNull(text) }));
const readHomePage = nullable(record<{ id: string | null }>({ id: orNull(text) }));
const readShot = nullable(record<Shot>({ imageDataUrl: orNull(text) }));

/** Loads the URL of the shop's site; null if the service has none. */
export function useStoreUrl() {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: storeSiteKeys.url(businessId),
    queryFn: async (): Promise<string | null> => {
      const result = await api.v0.business["store-url"].get();
      const { payload } = readReply(result, "آدرس فروشگاه دریافت نشد", readStoreUrl);
      // Turns a blank URL into null: "  " is trimmed to "", and || replaces that with null.
      return payload?.storeUrl?.trim() || null;
    },
    enabled: businessId !== null,
    staleTime: URL_FRESH_MS,
  });
}

export type HomeScreenshot = { imageUrl: string; generatedAt: unknown; refreshing: boolean };

/** Loads a screenshot of the site's home page; null if there is none yet. Polls while the server is replacing it. */
export function useHomeScreenshot({ enabled = true }: { enabled?: boolean } = {}) {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: storeSiteKeys.homeShot(businessId),
    queryFn: async (): Promise<HomeScreenshot | null> => {
      const home = readReply(await api.v0.pages.home.get(), "صفحهٔ اصلی سایت پیدا نشد", readHomePage).payload;
      // The screenshot request needs the page's id, so without one it is skipped.
      if (!home?.id) return null;
      const result = await api.v0.pages({ id: home.id }).screenshot.get();
      const { payload: shot } = readReply(result, "تصویر سایت آماده نشد", readShot);
      if (!shot?.imageDataUrl) return null;
      const { imageDataUrl, generatedAt, refreshing } = shot;
      return { imageUrl: imageDataUrl, generatedAt, refreshing: Boolean(refreshing) };
    },
    enabled: enabled && businessId !== null,
    staleTime: SHOT_FRESH_MS,
    retry: 1,
    // Checked against the latest data: polling goes on while refreshing is true and stops once a
    // reply has it false or the data is null.
    refetchInterval: ({ state }) => (state.data?.refreshing ? SHOT_POLL_MS : false),
  });
}
