import { useCallback } from "react";
import { useGoalChatStore } from "../../goals/goal-chat-store";

/** A constant: with a new object each time, a block without a draft would rerender endlessly. */
const NOTHING = {};

/** A block's draft (what the user has chosen or typed but not sent), and a function that merges fields into it. */
export function useBlockDraft<Draft extends object>(
  blockId: string,
): [draft: Partial<Draft>, patch: (fields: Partial<Draft>) => void] {
  const draft = useGoalChatStore(({ drafts }) => (drafts[blockId] ?? NOTHING) as Partial<Draft>);
  const patchDraft = useGoalChatStore((state) => state.patchDraft);
  const patch = useCallback(
    (fields: Partial<Draft>) => patchDraft(blockId, fields as Record<string, unknown>),
    [patchDraft, blockId],
  );
  return [draft, patch];
}
