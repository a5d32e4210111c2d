import { useCallback } from "react";
import { useGoalChatStore } from "../../goals/goal-chat-store";

/** One and the same, so that a block without a draft is not drawn anew. */
const NOTHING = {};

/** What was chosen or typed in a block and is not sent yet, and how to add to it. */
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
