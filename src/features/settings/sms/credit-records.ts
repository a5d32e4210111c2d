export type SmsPurchaseOptions = {
  /** Whether credit can be bought at the moment. */
  available: boolean;
  /** Whether this user may buy credit. */
  canPurchase: boolean;
  unavailableReason?: string | null;
  packages: { segments: number; totalToman: number }[];
};

export type SmsPurchaseStatus = "CREATED" | "REQUESTING" | "PENDING" | "UNKNOWN" | "CREDITED" | "FAILED";

export type SmsCreditPurchase = {
  id: string | number;
  segments: number;
  totalToman: number;
  status: SmsPurchaseStatus;
  createdAt: string;
  /** The URL of the gateway's page, on which the user can continue an unfinished payment. */
  paymentUrl?: string | null;
};

export type SmsCheckoutReply = { purchase: SmsCreditPurchase; redirectUrl?: string | null };

export type SmsLedgerEntry = {
  id: string | number;
  type: string;
  delta: number;
  balanceAfter: number;
  createdAt: string;
};

export type SmsSendRecord = {
  id: string | number;
  event: string;
  status: string;
  segments: number;
  recipient: string;
  message: string;
  createdAt: string;
};

/** True if it is unknown whether the user has paid, so that another purchase could make them pay twice. */
export const isUnresolved = ({ status }: SmsCreditPurchase) =>
  status === "REQUESTING" || status === "UNKNOWN";

/** True once the gateway awaits payment or the purchase has ended, so the next purchase gets a new idempotency key. */
export const isSettledCheckout = ({ status }: SmsCreditPurchase) =>
  status === "PENDING" || status === "CREDITED" || status === "FAILED";
