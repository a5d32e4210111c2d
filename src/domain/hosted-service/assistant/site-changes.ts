/*
 * Summarises the assistant's tool results as one change record per site layout. Each known tool
 * maps to a partial record, and these are merged in the order of the entries. Unknown tools,
 * unreadable results and failed calls are skipped.
 */
import { type Members, members, readResult, textOf } from "@/domain/assistant/untrusted";

/** What the assistant changed in one layout of the shop's site. */
export type ChatSiteChange = {
  /** Null if the tool results do not name the layout. */
  layoutRef: string | null;
  created: boolean;
  pageId: number | null;
  draft: boolean;
  scheduled: boolean;
  published: boolean;
  appearance: boolean;
};

/**
 * Effects only name what they set, so merging one keeps the flags from earlier calls. An empty
 * effect still lists the layout.
 */
const EFFECTS = new Map<string, (payload: Members) => Partial<ChatSiteChange>>([
  ["create_storefront_layout", () => ({ created: true })],
  [
    "update_page_config",
    ({ id, draft }) => ({
      ...(typeof id === "number" && { pageId: id }),
      ...(draft === true && { draft }),
    }),
  ],
  ["schedule_storefront_layout", () => ({ scheduled: true })],
  ["cancel_storefront_layout_schedule", () => ({})],
  ["publish_storefront_layout_changes", () => ({ published: true })],
  ["activate_storefront_layout", () => ({ published: true })],
  ["update_storefront_layout_appearance", () => ({ appearance: true })],
]);

const UNCHANGED = {
  created: false,
  pageId: null,
  draft: false,
  scheduled: false,
  published: false,
  appearance: false,
};

export function chatSiteChangesFromCardUtils(cardUtils: unknown): ChatSiteChange[] {
  const changes = new Map<string | null, ChatSiteChange>();
  for (const entry of Array.isArray(cardUtils) ? cardUtils : []) {
    const { toolName, result } = members(entry) ?? {};
    const effect = typeof toolName === "string" ? EFFECTS.get(toolName) : undefined;
    const reply = effect && readResult(result);
    // Only an explicit `false` counts as a failure; a reply without `success` is accepted.
    if (!reply || reply.success === false) continue;
    const payload = members(reply.payload) ?? {};
    // For this tool `payload.id` is the page, so it must not serve as a reference to the layout.
    const layoutRef =
      toolName === "update_page_config" ? (textOf(payload.layoutRef) ?? null) : layoutOf(reply, payload);
    // Results without a layout reference share the key null and end up in one record.
    changes.set(layoutRef, {
      ...(changes.get(layoutRef) ?? { layoutRef, ...UNCHANGED }),
      ...effect(payload),
    });
  }
  return [...changes.values()];
}

/**
 * Prefers a textual reference and falls back to a positive numeric id, so 12 becomes "12".
 */
function layoutOf(reply: Members, payload: Members): string | null {
  const id = members(reply.tool)?.id ?? payload.id;
  return (
    textOf(payload.layoutRef) || textOf(payload.ref) || (typeof id === "number" && id > 0 ? String(id) : null)
  );
}
