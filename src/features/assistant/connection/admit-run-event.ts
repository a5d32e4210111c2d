import type { ChatStreamState } from "./run-state";

/** If more events than this arrive after a gap, the missing ones are given up. */
const MAX_SEEN_AHEAD = 500;

type Numbered = { runId?: string; eventSeq?: number };

/**
 * Returns null if the event is a duplicate or belongs to another run, else the state with the event marked as received.
 * An event without a run id or number cannot be marked and leaves the state unchanged.
 */
export function admitRunEvent(state: ChatStreamState, { runId, eventSeq }: Numbered): ChatStreamState | null {
  if (!runId) return state;
  if (runId !== state.currentRunId) return null;
  if (eventSeq == null) return state;
  if (eventSeq <= state.lastEventSeq || state.seenEventSeqs.includes(eventSeq)) return null;
  const seen = [...state.seenEventSeqs, eventSeq].sort((a, b) => a - b);
  const counted = closeGap(state, state.lastEventSeq, seen);
  const { seenEventSeqs } = counted;
  if (seenEventSeqs.length <= MAX_SEEN_AHEAD) return counted;
  return { ...counted, lastEventSeq: seenEventSeqs[seenEventSeqs.length - 1], seenEventSeqs: [] };
}

/** Marks all events up to `eventSeq` as received, because the state already contains them. */
export function advanceCursorTo(state: ChatStreamState, eventSeq: number): ChatStreamState {
  if (eventSeq <= state.lastEventSeq) return state;
  const ahead = state.seenEventSeqs.filter((seq) => seq > eventSeq);
  return closeGap(state, eventSeq, ahead);
}

function closeGap(state: ChatStreamState, cursor: number, ahead: number[]): ChatStreamState {
  let closed = 0;
  while (ahead[closed] === cursor + closed + 1) closed += 1;
  return { ...state, lastEventSeq: cursor + closed, seenEventSeqs: ahead.slice(closed) };
}
