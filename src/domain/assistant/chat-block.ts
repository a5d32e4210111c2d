/** An interactive part of a message in a guided chat. `block-props.ts` has the `props` of each kind. */
export type ChatBlock = {
  id: string;
  /** May be a kind that this version of the app does not know. */
  kind: string;
  /** Version of the layout of `props`. */
  v: number;
  step: string;
  props: { title: string; [field: string]: unknown };
  /** Missing if the block takes no answer. */
  input?: { status: "pending" | "answered" | "superseded" };
  /** Shown if the app cannot render the block. */
  fallbackText: string;
};

export type BlockAnswerBody = { action: "submit"; values: Record<string, unknown> } | { action: "skip" };

/** Identifies a block in a chat, such as the one whose sheet or photo picker is open. */
export type BlockTarget = { chatId: number; messageId: number; blockId: string };
