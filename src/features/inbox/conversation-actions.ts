/*
 * Sends a user's changes to a conversation and brings the query cache in line with the replies.
 * Each operation calls `rememberOwner` first, then the API, and writes to the cache only if the
 * returned check still passes. `merge` finds the conversation summary in a reply of either shape
 * and hands it to `applySummaries`. Data that the reply does not carry, such as the timeline, is
 * invalidated instead.
 */
import { type QueryClient, useMutation, useQueryClient } from "@tanstack/react-query";
import { useMemo } from "react";
import { asRecord } from "@/core/errors";
import type { ConversationStatus, ConversationSummary } from "@/domain/inbox/records";
import { MadeOnce } from "@/records/made-once";
import { type ChangedConversation, conversationsApi } from "./conversations-api";
import { applySummaries } from "./inbox-cache";
import { conversationKeys } from "./query-keys";
import { rememberOwner } from "./same-business";

export type ConversationAction =
  | { type: "take-over" }
  | { type: "release" }
  | { type: "assign"; assigneeAdminId: number | null }
  | { type: "status"; status: ConversationStatus; snoozedUntil?: string }
  | { type: "note"; body: string };

/**
 * Returns a function that saves a note on this conversation. It keeps one `MadeOnce` per text in a
 * map that lives as long as the function, so a retry must go through the same function to find the
 * earlier attempt.
 */
function noteOnce(id: number) {
  const newNote = () =>
    new MadeOnce<string, { id: number }, ChangedConversation>({
      // Looks for NOTE events with exactly this text, in the one timeline page that is requested
      // without a cursor.
      find: async (body) => {
        const { items } = await conversationsApi.timeline(id);
        const events = items.flatMap((item) => (item.kind === "event" ? [item.event] : []));
        return events.filter((event) => event.type === "NOTE" && event.body === body);
      },
      send: (body) => conversationsApi.addNote(id, body),
      change: () => conversationsApi.get(id),
    });
  // One `MadeOnce` per text: notes cannot be edited, so a changed text is always a new note. A shared `MadeOnce` would
  // take it for an edit of the note that a failed attempt may have created, and would not send it.
  const notes = new Map<string, ReturnType<typeof newNote>>();
  return (body: string) => {
    // A repeated text gets its existing `MadeOnce` back, so a retry continues from the earlier
    // attempt.
    const note = notes.get(body) ?? newNote();
    notes.set(body, note);
    return note.make(body);
  };
}

function request(
  id: number,
  action: ConversationAction,
  saveNote: ReturnType<typeof noteOnce>,
): Promise<ChangedConversation | undefined> {
  switch (action.type) {
    case "take-over":
      return conversationsApi.takeOver(id);
    case "release":
      return conversationsApi.release(id);
    case "assign":
      return conversationsApi.assign(id, action.assigneeAdminId);
    case "status":
      return conversationsApi.setStatus(id, action.status, action.snoozedUntil);
    case "note":
      return saveNote(action.body);
    // An undefined reply is harmless later: `summaryIn` returns null for it and `merge` leaves the
    // cache alone.
    default:
      return Promise.resolve(undefined);
  }
}

/**
 * Accepts a conversation itself or a record that wraps one. A numeric `id` alone is not enough at
 * the top level, so a record without `contact` is searched for a `conversation` field: {
 * conversation: { id: 7 } } yields the inner record. Returns null if neither fits.
 */
function summaryIn(reply: unknown): ConversationSummary | null {
  const record = asRecord(reply);
  if (typeof record?.id === "number" && "contact" in record) return record as ConversationSummary;
  const conversation = asRecord(record?.conversation);
  return typeof conversation?.id === "number" ? (conversation as ConversationSummary) : null;
}

function merge(cache: QueryClient, reply: unknown, myAdminId: number | null) {
  const summary = summaryIn(reply);
  if (summary) applySummaries(cache, [summary], myAdminId);
}

/** Returns a mutation that runs any `ConversationAction` and updates the cached conversation. */
export function useConversationActions(conversationId: number, myAdminId: number | null) {
  const cache = useQueryClient();
  // Keeps the notes map across renders, so that sending a failed note again finds its `MadeOnce`.
  // Another conversation gets a new map.
  const saveNote = useMemo(() => noteOnce(conversationId), [conversationId]);
  return useMutation({
    mutationFn: async (action: ConversationAction) => {
      // Must come before the request: the check compares the business at this moment with the one
      // that is current when the reply arrives.
      const isSameBusiness = rememberOwner();
      const reply = await request(conversationId, action, saveNote);
      if (!isSameBusiness()) return;
      merge(cache, reply, myAdminId);
      // Not awaited, so the mutation finishes without waiting for these refetches.
      void cache.invalidateQueries({ queryKey: conversationKeys.detail(conversationId) });
      void cache.invalidateQueries({ queryKey: conversationKeys.timeline(conversationId) });
    },
  });
}

/** Ignores failures, because the thread calls this again later, for example the next time it is opened. */
export async function markConversationRead(
  cache: QueryClient,
  conversationId: number,
  myAdminId: number | null,
): Promise<void> {
  const isSameBusiness = rememberOwner();
  // A failed request becomes null, which `merge` ignores.
  const reply = await conversationsApi.markRead(conversationId).catch(() => null);
  if (isSameBusiness()) merge(cache, reply, myAdminId);
}

/**
 * Adds or removes one tag. Both endpoints are read as a bare summary, so the reply goes to
 * `applySummaries` without the search that `merge` does.
 */
export function useToggleTag(conversationId: number, myAdminId: number | null) {
  const cache = useQueryClient();
  return useMutation({
    mutationFn: async ({ tagId, on }: { tagId: number; on: boolean }) => {
      const isSameBusiness = rememberOwner();
      // The API methods do not use `this`, so they can be picked here and called on their own.
      const change = on ? conversationsApi.addTag : conversationsApi.removeTag;
      const summary = await change(conversationId, tagId);
      if (!isSameBusiness()) return;
      applySummaries(cache, [summary], myAdminId);
      void cache.invalidateQueries({ queryKey: conversationKeys.tags });
      void cache.invalidateQueries({ queryKey: conversationKeys.timeline(conversationId) });
    },
  });
}
