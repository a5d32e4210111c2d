/** The bank's response for one card. If declined, it has no `rrn`, `traceNumber` or `cardNumber`. */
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
  /** Sends the last message of an exchange. Only this one may be garbled or sent twice by the simulator. */
  answer: (bytes: Uint8Array) => Promise<void>;
  /** Waits for the customer's card. Returns undefined if the payment was cancelled before the bank was asked. */
  takeCard: (amountRial: number, requestReference?: string) => Promise<CardResult | undefined>;
  cancel: () => void;
};
export type Conversation = (chunk: Uint8Array) => Promise<void>;
