import { create } from "zustand";
import { clearOnSwitch } from "@/core/session/belongings";
import type { BlockTarget } from "@/domain/assistant/chat-block";
import type { GoalChatUpdate, GoalSnapshot } from "@/domain/assistant/goal-records";

/** The user's unsent input in a block. Its fields depend on the kind of block. */
export type BlockDraft = Record<string, unknown>;

type GoalChatStore = {
  /** By chat id. */
  snapshots: Record<string, GoalSnapshot>;
  /** `drafts`, `submitting` and `errors` are by block id. */
  drafts: Record<string, BlockDraft>;
  submitting: Record<string, true>;
  errors: Record<string, string>;
  /** `sheet` is the block whose sheet is open, `picker` the block whose photo picker is open. */
  sheet: BlockTarget | null;
  picker: BlockTarget | null;
  /** The block that the user wants to skip although it has unsent input, until the user confirms or cancels. */
  skipping: Pick<BlockTarget, "chatId" | "blockId"> | null;

  setSnapshot: (snapshot: GoalSnapshot) => void;
  applyUpdate: (update: GoalChatUpdate) => void;
  patchDraft: (blockId: string, fields: BlockDraft) => void;
  updateDraft: (blockId: string, change: (draft: BlockDraft) => BlockDraft) => void;
  clearDraft: (blockId: string) => void;
  setSubmitting: (blockId: string, submitting: boolean) => void;
  setError: (blockId: string, message?: string | null) => void;
  openSheet: (target: BlockTarget) => void;
  closeSheet: () => void;
  openPicker: (target: BlockTarget) => void;
  closePicker: () => void;
  setSkipping: (target: GoalChatStore["skipping"]) => void;
};

function without<T>(record: Record<string, T>, ...keys: string[]): Record<string, T> {
  const others = { ...record };
  for (const key of keys) delete others[key];
  return others;
}

/** Local state of the guided chats. It is lost when the app restarts. */
export const useGoalChatStore = create<GoalChatStore>()((set) => ({
  snapshots: {},
  drafts: {},
  submitting: {},
  errors: {},
  sheet: null,
  picker: null,
  skipping: null,

  setSnapshot: (snapshot) =>
    set(({ snapshots }) => ({ snapshots: { ...snapshots, [snapshot.chatId]: snapshot } })),

  applyUpdate: ({ chatId, updated, snapshot }) =>
    set(({ snapshots, drafts, errors, sheet, picker }) => {
      const settled = updated
        .filter(({ block }) => block.input && block.input.status !== "pending")
        .map(({ block }) => String(block.id));
      const unlessSettled = (target: BlockTarget | null) =>
        target && settled.includes(String(target.blockId)) ? null : target;
      return {
        snapshots: { ...snapshots, [chatId]: snapshot },
        drafts: without(drafts, ...settled),
        errors: without(errors, ...settled),
        sheet: unlessSettled(sheet),
        picker: unlessSettled(picker),
      };
    }),

  patchDraft: (blockId, fields) =>
    set(({ drafts }) => ({ drafts: { ...drafts, [blockId]: { ...drafts[blockId], ...fields } } })),
  updateDraft: (blockId, change) =>
    set(({ drafts }) => ({ drafts: { ...drafts, [blockId]: change(drafts[blockId] ?? {}) } })),
  clearDraft: (blockId) => set(({ drafts }) => ({ drafts: without(drafts, blockId) })),
  setSubmitting: (blockId, isSubmitting) =>
    set(({ submitting }) => ({
      submitting: isSubmitting ? { ...submitting, [blockId]: true } : without(submitting, blockId),
    })),
  setError: (blockId, message) =>
    set(({ errors }) => ({
      errors: message ? { ...errors, [blockId]: message } : without(errors, blockId),
    })),
  openSheet: (sheet) => set({ sheet }),
  closeSheet: () => set({ sheet: null }),
  openPicker: (picker) => set({ picker }),
  closePicker: () => set({ picker: null }),
  setSkipping: (skipping) => set({ skipping }),
}));

clearOnSwitch("business", () => useGoalChatStore.setState(useGoalChatStore.getInitialState()));
