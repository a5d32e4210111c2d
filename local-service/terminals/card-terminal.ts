/** The bank's response to a card payment. For a declined payment, only the amount and the response code are set. */
export type CardResult = {
  amountRial: number;
  responseCode: string;
  rrn?: string;
  traceNumber?: string;
  cardNumber?: string;
};

/** What the two protocol implementations need from the simulated terminal. */
export type CardTerminal = {
  identity: { terminalId: string; merchantId: string; host: string; port: number };
  send: (bytes: Uint8Array) => Promise<void>;
  /** Sends the result of a request. The simulator may garble it or send it twice, which `send` never does. */
  answer: (bytes: Uint8Array) => Promise<void>;
  /** Waits for the customer's card. Returns undefined if the payment was cancelled before the bank was asked. */
  takeCard: (amountRial: number, requestReference?: string) => Promise<CardResult | undefined>;
  cancel: () => void;
};
export type Conversation = (chunk: Uint8Array) => Promise<void>;
