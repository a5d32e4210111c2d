/*
 * Loads the attention queue through shape readers, caches it per business, and saves changes to
 * the state of single items. The query keys share a prefix and end with the business id: the
 * refetch on focus uses the full key, while a saved change refetches by the prefix. Saving does
 * not edit the cache, so lanes change only when the refetched queue arrives.
 */
import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import {
  anything,
  label,
  listOrEmpty,
  nullable,
  orNone,
  orNull,
  record,
  recordOrEmpty,
  text,
} from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import type { AttentionAction, AttentionItem } from "@/domain/home/attention-item";
import type { AttentionQueue, HomePulse, PulseSuggestion } from "@/domain/home/attention-queue";
import { showFailure } from "@/ui/toast";

/**
 * Within this minute a newly mounted reader uses the cached queue. The refetch on focus ignores
 * the limit, because `refetchQueries` also reloads fresh data.
 */
const FRESH_MS = 60_000;
const CHANGE_FAILED = "به‌روزرسانی وضعیت اقدام انجام نشد";

const readAction = recordOrEmpty<AttentionAction>({ key: label, label });
const readItem = record<AttentionItem>({ key: text, title: label, action: readAction });
const readSuggestion = record<PulseSuggestion>({ title: label, action: orNone(readAction) });
const readQueue = nullable(
  record<AttentionQueue>({
    items: listOrEmpty(readItem),
    hiddenItems: listOrEmpty(readItem),
    failedSources: listOrEmpty(text),
    pulse: orNull(record<HomePulse>({ suggestions: listOrEmpty(readSuggestion) })),
  }),
);

/** Loads the items that need the shop's attention, and refetches them whenever the screen gains focus. */
export function useAttention() {
  const queryClient = useQueryClient();
  const businessId = useBusinessId();
  // The callback must be memoized, since a new function would run the effect again on every render
  // while the screen has focus. As the business id is a dependency, switching business on a
  // focused screen refetches too.
  useFocusEffect(
    useCallback(() => {
      // Without a business the query below is disabled, so there is nothing to refetch.
      if (!businessId) return;
      const queryKey = [...attentionKeys.attention(), businessId];
      void queryClient.refetchQueries({ queryKey, exact: true });
    }, [queryClient, businessId]),
  );
  return useQuery({
    queryKey: [...attentionKeys.attention(), businessId],
    queryFn: async () =>
      readReply(await api.v0.dashboard.attention.get(), "دریافت اقدام‌های فروشگاه انجام نشد", readQueue)
        .payload,
    enabled: businessId !== null,
    staleTime: FRESH_MS,
    retry: 1,
  });
}

/** Omitted fields stay unchanged. */
export type AttentionStateChange = { key: string; snoozedUntil?: string | null; hidden?: boolean };

/** The change that returns an item to its lane, whether it was hidden or snoozed. */
export const restored = (key: string): AttentionStateChange => ({ key, snoozedUntil: null, hidden: false });

export function useSetAttentionState() {
  const queryClient = useQueryClient();
  return useMutation({
    // For `snoozedUntil`, null and undefined differ: null ends a snooze, as in `restored`, while
    // undefined leaves it as it was.
    mutationFn: async ({ key, snoozedUntil, hidden }: AttentionStateChange) => {
      const result = await api.v0.dashboard.attention({ key }).state.put({ snoozedUntil, hidden });
      // The returned payload is not used to update the cache. The new state comes from the refetch
      // in `onSuccess`.
      return readReply(result, CHANGE_FAILED, anything);
    },
    // Callers report success as soon as the mutation resolves, so it first waits for the lanes to refetch.
    onSuccess: () => refreshed([queryClient.refetchQueries({ queryKey: attentionKeys.attention() })]),
    onError: showFailure,
  });
}
