export type InteractionOption = { value: string; label: string; description?: string };

export type InteractionAnswer = {
  kind: string;
  /** For a yes-or-no question, exactly one of "accept" and "decline". */
  selectedValues: string[];
  freeText?: string;
};

/** A question that the assistant asks before it goes on. */
export type ChatInteraction = {
  interactionId: string;
  /** "confirm" (yes or no), "multi_choice" (several options) or any other kind (one option). */
  kind: string;
  question: string;
  options?: InteractionOption[];
  allowFreeText?: boolean;
  confirmLabel?: string;
  declineLabel?: string;
  status?: string;
  answer?: InteractionAnswer;
};
