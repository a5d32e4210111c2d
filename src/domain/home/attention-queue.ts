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

/** The queue as the home tab lays it out, each lane in the order of the service. */
export function attentionLanes(queue: AttentionQueue | null | undefined) {
  const items = queue?.items ?? [];
  const laneOf = (lane: string) => items.filter((item) => item.lane === lane);
  return {
    now: laneOf(NOW_LANE),
    improvement: laneOf(IMPROVEMENT_LANE),
    hidden: queue?.hiddenItems ?? [],
    failedSources: queue?.failedSources ?? [],
    pulse: queue?.pulse ?? undefined,
  };
}
