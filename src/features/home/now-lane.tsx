/*
 * Turns the result of the attention query into the lane of urgent work on the home tab. The query
 * is passed in by the parent, and the retry button refetches that same query.
 */
import { ATTENTION_QUEUE_TITLE, NOW_LANE_ATTENTION_SOURCES } from "@/domain/home/attention-contract";
import { attentionLanes } from "@/domain/home/attention-queue";
import { AttentionLane } from "./attention-lane";
import type { useAttention } from "./attention-queries";
import { AttentionLanePlaceholder } from "./placeholders";
import { selectAttentionItem } from "./select-attention-item";

const MAX_ROWS = 5;

/** Lists the work that needs action now, with a retry button if the list is incomplete. */
export function NowLane({ attention }: { attention: ReturnType<typeof useAttention> }) {
  if (attention.isPending) return <AttentionLanePlaceholder />;
  const { now, failedSources } = attentionLanes(attention.data);
  // A failed source counts only if it feeds this lane; failures of other sources show no notice.
  // Items that did arrive are still listed beside the notice.
  const isIncomplete =
    attention.isLoadingError || failedSources.some((source) => NOW_LANE_ATTENTION_SOURCES.includes(source));
  return (
    <AttentionLane
      title={ATTENTION_QUEUE_TITLE}
      items={now}
      maxRows={MAX_ROWS}
      onSelectItem={selectAttentionItem}
      notice={
        isIncomplete
          ? { text: "بخشی از کارها دریافت نشد", onRetry: () => void attention.refetch() }
          : undefined
      }
    />
  );
}
