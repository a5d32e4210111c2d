import type { AttentionAction, AttentionItem } from "./attention-item";

export type PulseSuggestion = {
  id: string | number;
  title: string;
  evidence: string;
  action?: AttentionAction;
  assistantPrompt?: string;
};

/** The assistant's suggestions, based on the shop's latest figures. */
export type HomePulse = { suggestions?: PulseSuggestion[]; generatedAt?: string };

/** The queue as the service sends it. */
export type AttentionQueue = {
  items?: AttentionItem[];
  hiddenItems?: AttentionItem[];
  /** Sources that the service could not read, so that their items are missing. */
  failedSources?: string[];
  pulse?: HomePulse | null;
};

export const NOW_LANE = "now";
export const IMPROVEMENT_LANE = "improvement";

/** If the app does not know an item's lane, a snoozable item counts as an improvement, any other as urgent. */
function laneOf({ lane, snoozable }: AttentionItem) {
  if (lane === NOW_LANE || lane === IMPROVEMENT_LANE) return lane;
  return snoozable ? IMPROVEMENT_LANE : NOW_LANE;
}

/** Splits the queue into the lanes of the home tab. Within a lane, the items keep the service's order. */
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
