import type { AttentionAction, AttentionItem } from "./attention-item";

export type PulseSuggestion = {
  id: string | number;
  title: string;
  evidence: string;
  action?: AttentionAction;
  assistantPrompt?: string;
};

/** What the assistant suggests, built from the shop's latest figures. */
export type HomePulse = { suggestions?: PulseSuggestion[]; generatedAt?: string };

/** The queue as the service sends it. */
export type AttentionQueue = {
  items?: AttentionItem[];
  hiddenItems?: AttentionItem[];
  /** Sources that could not be read: their items are missing. */
  failedSources?: string[];
  pulse?: HomePulse | null;
};

export const NOW_LANE = "now";
export const IMPROVEMENT_LANE = "improvement";

/** Under a name that the app does not know, what can wait is an improvement. */
function laneOf({ lane, snoozable }: AttentionItem) {
  if (lane === NOW_LANE || lane === IMPROVEMENT_LANE) return lane;
  return snoozable ? IMPROVEMENT_LANE : NOW_LANE;
}

/** The queue as the home tab lays it out, each lane in the order of the service. */
export function attentionLanes(queue: AttentionQueue | null | undefined) {
  const items = queue?.items ?? [];
  const inLane = (lane: string) => items.filter((item) => laneOf(item) === lane);
  return {
    now: inLane(NOW_LANE),
    improvement: inLane(IMPROVEMENT_LANE),
    hidden: queue?.hiddenItems ?? [],
    failedSources: queue?.failedSources ?? [],
    pulse: queue?.pulse ?? undefined,
  };
}
