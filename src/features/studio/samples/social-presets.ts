/*
 * Loads and changes the designs for posts and stories. A fetch converts the preview URLs, starts
 * caching the pictures and stores the lists by business and format; `useStudioSocialPresets` shows
 * that stored copy during the first load. Saving, renaming and deleting send their requests
 * through `sendPreset`, and `usePresetChange` then invalidates the loaded presets. Saving also
 * passes through a `MadeOnce`, which is given ways to find, send and replace a prompt.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { Image } from "expo-image";
import { useEffect, useState } from "react";
import { anything, listOrEmpty, type Read, record } from "@/core/http/shape";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import { MadeOnce } from "@/records/made-once";
import { studioHomeCacheKey, useStudioHomeCacheStore } from "../home/home-cache-store";
import { toPreviewUrl } from "../preview-url";
import { studioKeys } from "../query-keys";
import { fetchStudio } from "../requests";
import type { StudioSocialPreset, StudioSocialPresets } from "./social-preset";

const PATH = "/v0/assets/studio/social-presets";

const readPreset = record<StudioSocialPreset>();
const readPresets = record<StudioSocialPresets>({
  samples: listOrEmpty(readPreset),
  myPrompts: listOrEmpty(readPreset),
});

async function fetchSocialPresets(format: StudioSocialFormat): Promise<StudioSocialPresets> {
  // Taken before the request, so that a switch to another business during the request can be
  // noticed afterwards.
  const businessId = useBusinessStore.getState().currentBusinessId;
  const reply = await fetchStudio(
    `${PATH}?format=${format}`,
    { method: "GET" },
    "خطا در دریافت نمونه‌ها",
    readPresets,
  );
  const presets = {
    samples: reply.samples.map(withPreviewUrl),
    myPrompts: reply.myPrompts.map(withPreviewUrl),
  };
  const pictures = [...presets.samples, ...presets.myPrompts]
    .map(({ previewUrl }) => previewUrl)
    .filter((url) => url !== null);
  // Not awaited, and a failure is ignored: the lists are usable without pictures in the cache.
  if (pictures.length > 0) Image.prefetch(pictures, "memory-disk").catch(() => {});
  // After a switch of business, the reply could belong to either one, so it is not stored. The
  // caller still gets it.
  if (businessId && businessId === useBusinessStore.getState().currentBusinessId) {
    useStudioHomeCacheStore.getState().setSocialPresets(businessId, format, presets);
  }
  return presets;
}

const withPreviewUrl = (preset: StudioSocialPreset): StudioSocialPreset => ({
  ...preset,
  previewUrl: preset.previewUrl ? toPreviewUrl(preset.previewUrl) : null,
});

export const studioSocialPresetsQueryOptions = (format: StudioSocialFormat) =>
  queryOptions({
    queryKey: studioKeys.socialPresets(format),
    queryFn: () => fetchSocialPresets(format),
    staleTime: 30 * 60_000,
    gcTime: 24 * 60 * 60_000,
  });

/**
 * Loads the samples and saved prompts for one format. During the first load, it returns those stored last time; if that
 * load fails, nothing.
 */
export function useStudioSocialPresets(format: StudioSocialFormat) {
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const stored = useStudioHomeCacheStore(({ socialPresets }) =>
    businessId ? socialPresets[studioHomeCacheKey(businessId, format)] : undefined,
  );
  // Placeholder data does not enter the query cache, so the request still starts at once. As
  // `initialData`, the stored copy would count as fresh for the 30 minutes of `staleTime`.
  return useQuery({ ...studioSocialPresetsQueryOptions(format), placeholderData: stored });
}

function sendPreset<T>(method: string, id: string, fallback: string, read: Read<T>, body?: object) {
  // An empty id addresses the whole collection, which is how a new preset is created. Encoding
  // keeps a character such as a slash in the id from changing the path.
  const path = id ? `${PATH}/${encodeURIComponent(id)}` : PATH;
  // Spreading undefined adds nothing, so a request without `body` has no such option at all.
  const options = { method, ...(body && { body: JSON.stringify(body) }) };
  return fetchStudio(path, options, fallback, read);
}

function usePresetChange<Variables, Reply>(change: (variables: Variables) => Promise<Reply>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: change,
    // Returns the promise, so the mutation stays pending until the presets on screen have been
    // fetched again.
    onSuccess: () => client.invalidateQueries({ queryKey: studioKeys.allSocialPresets() }),
  });
}

export type StudioPresetToSave = {
  title: string;
  designPrompt?: string;
  /** Id of the picture whose design is saved. */
  iterationId?: string;
  usePlaceholderPreview?: boolean;
};

const savePreset = (preset: StudioPresetToSave) =>
  sendPreset("POST", "", "خطا در ذخیره پرامپت", readPreset, preset);
const deletePreset = (presetId: string) => sendPreset("DELETE", presetId, "خطا در حذف پرامپت", anything);

/**
 * Looks for prompts with exactly this title. It asks the server directly instead of reading the
 * query cache, which may lack a prompt created a moment ago. A prompt that is in the lists of both
 * formats is returned twice.
 */
async function findPrompts({ title }: StudioPresetToSave): Promise<StudioSocialPreset[]> {
  const lists = await Promise.all([fetchSocialPresets("POST"), fetchSocialPresets("STORY")]);
  return lists.flatMap(({ myPrompts }) => myPrompts).filter((prompt) => prompt.title === title);
}

type PresetOnce = MadeOnce<StudioPresetToSave, StudioSocialPreset, StudioSocialPreset>;

function presetOnce(): PresetOnce {
  const once: PresetOnce = new MadeOnce({
    find: findPrompts,
    send: savePreset,
    // The service can only rename a preset. To change more, delete the preset that an earlier attempt created, and
    // create a new one. Use `make` for that, because the reply to the new request may also be lost.
    change: async ({ id }, preset) => {
      // Must finish first: if the deletion fails, the error ends the change before a second prompt
      // is created.
      await deletePreset(id);
      return once.make(preset);
    },
  });
  return once;
}

export function useSaveStudioSocialPreset() {
  // React calls `presetOnce` for the first render only, so the component keeps the same `MadeOnce`
  // across renders and repeated saves.
  const [once] = useState(presetOnce);
  return usePresetChange((preset: StudioPresetToSave) => once.make(preset));
}

export const useRenameStudioSocialPreset = () =>
  usePresetChange(({ presetId, title }: { presetId: string; title: string }) =>
    sendPreset("PATCH", presetId, "خطا در تغییر نام پرامپت", anything, { title }),
  );

export const useDeleteStudioSocialPreset = () => usePresetChange(deletePreset);

/**
 * Refetches the presets when a run with a saved prompt is ready (`isDue`) but the prompt has no preview yet. The server
 * creates the preview from the first such run.
 */
export function useRefreshSavedPromptThumbnail(
  preset: StudioSocialPreset | null | undefined,
  isDue: boolean,
) {
  const client = useQueryClient();
  // False for a sample from the server and for a missing preset, so neither causes a refetch.
  const lacksPreview = preset?.source === "BUSINESS" && !preset.previewUrl;
  useEffect(() => {
    // Runs again only when a dependency changes. If the prompt still has no preview after the
    // refetch, this does not loop.
    if (isDue && lacksPreview) void client.invalidateQueries({ queryKey: studioKeys.allSocialPresets() });
  }, [isDue, lacksPreview, client]);
}
