import type { ChatStreamState } from "./run-state";

/** With more events than this beyond a gap, the missing ones are given up. */
const MAX_SEEN_AHEAD = 500;

type Numbered = { runId?: string; eventSeq?: number };

/** The state with the event counted, or null for a repeat and for an event of another run. */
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

/** Moves on to an event up to which the state is known to be complete. */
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
