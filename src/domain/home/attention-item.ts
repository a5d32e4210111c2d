export type AttentionAction = { key: string; label: string; params?: Record<string, string> };

/** Something the shop should act on now, or could improve, as the server lists it. */
export type AttentionItem = {
  key: string;
  lane: string;
  severity: string;
  title: string;
  detail?: string;
  action: AttentionAction;
  assistantPrompt?: string;
  snoozable: boolean;
};
