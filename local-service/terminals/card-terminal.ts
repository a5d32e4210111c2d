/** What the bank said of one card; without an approval there is no receipt. */
export type CardResult = {
  amountRial: number;
  responseCode: string;
  rrn?: string;
  traceNumber?: string;
  cardNumber?: string;
};

/** What a protocol needs of the device that speaks it. */
export type CardTerminal = {
  identity: { terminalId: string; merchantId: string; host: string; port: number };
  send: (bytes: Uint8Array) => Promise<void>;
  /** The last word of an exchange: only this may come late, twice or in pieces. */
  answer: (bytes: Uint8Array) => Promise<void>;
  /** Waits for the customer's card; nothing when the payment was cancelled before the bank was asked. */
  takeCard: (amountRial: number, requestReference?: string) => Promise<CardResult | undefined>;
  cancel: () => void;
};
export type Conversation = (chunk: Uint8Array) => Promise<void>;
