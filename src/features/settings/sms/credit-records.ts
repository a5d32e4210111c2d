export type SmsPurchaseOptions = {
  /** Whether credit can be bought at all now. */
  available: boolean;
  /** Whether this user may buy it. */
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
  /** Where a purchase that waits for its payment goes on. */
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

/** What has happened to the money is not known: another purchase could pay twice. */
export const isUnresolved = ({ status }: SmsCreditPurchase) =>
  status === "REQUESTING" || status === "UNKNOWN";

/** The server has taken the purchase in: the next one is a new one. */
export const isSettledCheckout = ({ status }: SmsCreditPurchase) =>
  status === "PENDING" || status === "CREDITED" || status === "FAILED";
