/*
 * Loads and uploads the business's gallery pictures, and wraps both in React Query hooks. The two
 * reading hooks share one request function but use separate cache keys, because one stores a plain
 * array and the other a series of pages. A successful upload marks both kinds as stale, so grids
 * on screen load again.
 */
import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { uploadFileTo } from "@/core/http/upload-file";
import {
  type BusinessGalleryPage,
  type BusinessGalleryPhoto,
  normalizeListPayload,
  normalizePhotoRecord,
} from "./gallery-photos";

const RECENT_FRESH_MS = 60_000;

export const businessGalleryKeys = {
  all: ["business-gallery"] as const,
  // React Query matches keys by prefix, so this one covers the entries for every limit.
  recentAll: () => ["business-gallery", "recent"] as const,
  recent: (limit: number) => ["business-gallery", "recent", limit] as const,
  listAll: () => ["business-gallery", "list"] as const,
  list: (limit: number) => ["business-gallery", "list", limit] as const,
};

/**
 * For example, `within(1, 500, 200)` gives 200 and `within(1, 0, 200)` gives 1.
 */
const within = (low: number, value: number, high: number) => Math.min(high, Math.max(low, value));

export async function listBusinessGalleryPhotos(
  asked: { limit?: number; offset?: number } = {},
): Promise<BusinessGalleryPage> {
  const limit = within(1, asked.limit ?? 30, 200);
  const offset = Math.max(0, asked.offset ?? 0);
  const result = await api.v0.assets.get({ query: { type: "photo", limit, offset } });
  return readReply(result, "خطا در دریافت گالری تصاویر", (payload) =>
    normalizeListPayload(payload, { limit, offset }),
  ).payload;
}

type NewPhoto = { uri: string; fileName: string; mimeType?: string };

export async function uploadBusinessGalleryPhoto({
  uri,
  fileName,
  mimeType,
}: NewPhoto): Promise<BusinessGalleryPhoto> {
  // A name or type of nothing but spaces is trimmed to an empty string, so it gets the fallback
  // too.
  const file = {
    uri,
    name: fileName.trim() || `gallery-${Date.now()}.jpg`,
    type: mimeType?.trim() || "image/jpeg",
  };
  const result = await uploadFileTo("/v0/assets/upload", file, { purpose: "product" }, { timeoutMs: 0 });
  return readReply(result, "خطا در آپلود تصویر", (payload) => {
    // Throwing when the reply holds no usable picture keeps null out of the return type.
    const photo = normalizePhotoRecord(asRecord(payload)?.asset);
    if (!photo) throw new TypeError("The picture has no id or no address");
    return photo;
  }).payload;
}

type Enabled = { enabled?: boolean };

export function useBusinessGalleryRecent(asked = 10, { enabled = true }: Enabled = {}) {
  // Limited before the key is built, so that asking for 50 and for 60 shares one cache entry.
  const limit = within(1, asked, 50);
  return useQuery({
    queryKey: businessGalleryKeys.recent(limit),
    queryFn: async () => (await listBusinessGalleryPhotos({ limit })).assets,
    staleTime: RECENT_FRESH_MS,
    enabled,
  });
}

export function useBusinessGalleryList(asked = 30, { enabled = true }: Enabled = {}) {
  const limit = within(1, asked, 100);
  return useInfiniteQuery({
    queryKey: businessGalleryKeys.list(limit),
    queryFn: ({ pageParam }) => listBusinessGalleryPhotos({ limit, offset: pageParam }),
    initialPageParam: 0,
    // Advances by the page's limit, not by its number of pictures, since normalising may have
    // dropped records. With a total of 70 and a limit of 30, offset 30 leads to 60; after that, 90
    // is past the total and undefined ends the paging.
    getNextPageParam: (page) => {
      const next = page.offset + page.limit;
      return next < page.total ? next : undefined;
    },
    enabled,
  });
}

export function useUploadBusinessGalleryPhoto() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: uploadBusinessGalleryPhoto,
    // Returning the promise keeps the mutation pending until the lists in use have been fetched
    // again.
    onSuccess: () =>
      Promise.all([
        queryClient.invalidateQueries({ queryKey: businessGalleryKeys.recentAll() }),
        queryClient.invalidateQueries({ queryKey: businessGalleryKeys.listAll() }),
      ]),
  });
}
