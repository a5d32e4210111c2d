export type InteractionOption = { value: string; label: string; description?: string };

export type InteractionAnswer = {
  kind: string;
  /** Of a yes-or-no question exactly one of "accept" and "decline". */
  selectedValues: string[];
  freeText?: string;
};

/** A question that the assistant asks before it goes on. */
export type ChatInteraction = {
  interactionId: string;
  /** "confirm", "multi_choice", or another kind, which takes exactly one option. */
  kind: string;
  question: string;
  options?: InteractionOption[];
  allowFreeText?: boolean;
  confirmLabel?: string;
  declineLabel?: string;
  status?: string;
  answer?: InteractionAnswer;
};
