import type { AttentionItem } from "@/domain/home/attention-item";
import { followAction } from "./follow-action";
import { trackHome } from "./track-home";

/** Handles a tap on an item, in any lane. */
export function selectAttentionItem({ key, lane, severity, action, assistantPrompt }: AttentionItem) {
  trackHome("home_attention_tap", { key, lane, severity });
  void followAction(action, { assistantPrompt });
}
