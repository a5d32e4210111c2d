/** An interactive part of a message in a guided chat. The kinds' own `props` stand in `block-props.ts`. */
export type ChatBlock = {
  id: string;
  /** May be one that this app does not know. */
  kind: string;
  /** Version of the layout of `props`. */
  v: number;
  step: string;
  props: { title: string; [field: string]: unknown };
  /** Only blocks that take an answer have it. */
  input?: { status: "pending" | "answered" | "superseded" };
  /** Shown by an app that cannot draw the block. */
  fallbackText: string;
};

export type BlockAnswerBody = { action: "submit"; values: Record<string, unknown> } | { action: "skip" };

/** Where a block stands, for its sheet or photo picker. */
export type BlockTarget = { chatId: number; messageId: number; blockId: string };
