import type { OnlineOrderAddress } from "./online-order";

// Online orders as the service sends them. Amounts are decimal strings in the order's currency, unless the record has a
// currency of its own.

type Amount = string;
type Named = { name: string };

export type OnlineOrderListItem = {
  id: string;
  number: string | null;
  status: string;
  fulfilment: string;
  customerName: string | null;
  channel: string;
  orderDate: string | null;
  shippingMethod: string | null;
  paymentMethod: string | null;
  cashOnDelivery: boolean;
  installment: { rejected: boolean } | null;
  pendingProofs: number;
  advancesReceived: Amount;
  total: Amount;
  currency: string;
};

/** A payment that the shop has received for an order, or a refund. */
export type OnlineOrderPayment = {
  id: string;
  number: number | null;
  paymentDate: string | null;
  status: string;
  total: Amount;
  methods: string[];
};

export type OnlineOrderAdvance = OnlineOrderPayment & {
  applied: Amount;
  forfeited: Amount;
  adjusted: Amount;
  refunded: Amount;
  held: Amount;
};

export type OnlineOrderLine = {
  id: string;
  description: string;
  quantity: string;
  unitPrice: Amount;
  totalAmount: Amount;
  reservation: { status: string } | null;
};

export type GatewayAttempt = {
  id: string;
  providerName: string;
  amount: Amount;
  status: string;
  reference: string | null;
  refundable: Amount;
  /** Whether the provider can refund automatically. If not, staff have to make the refund in the provider's panel. */
  providerRefunds: boolean;
  /** Whether this is a "buy now, pay later" payment, whose provider expects to be notified of the delivery. */
  bnpl: boolean;
  delivery: { status: string; result: string | null } | null;
};

/** The receipt that a customer sends as proof of a card-to-card transfer. */
export type PaymentProof = {
  id: string;
  status: string;
  amount: Amount;
  /** Null means the order's currency. */
  currency: string | null;
  paymentMethod: Named | null;
  payerReference: string | null;
  reviewNote: string | null;
};

/** The actions that the order's current state allows. The user's permissions are checked separately. */
export type OnlineOrderActions = Partial<
  Record<
    | "accept"
    | "prepare"
    | "ship"
    | "deliver"
    | "pickUp"
    | "reissueInvoice"
    | "reserveAgain"
    | "verifyPayment"
    | "reviewProofs"
    | "courierCollection"
    | "approveInstallment"
    | "rejectInstallment"
    | "cancel",
    boolean
  >
>;

export type OnlineOrderDetail = Pick<
  OnlineOrderListItem,
  | "id"
  | "number"
  | "status"
  | "fulfilment"
  | "channel"
  | "orderDate"
  | "cashOnDelivery"
  | "total"
  | "currency"
> & {
  createdAt: string;
  actions: OnlineOrderActions;
  /** Null for a guest. */
  partyId: string | null;
  party: { id: string; displayName: string; mobile: string | null } | null;
  buyer: { name: string | null; phone: string | null } | null;
  shippingMethod: Named | null;
  paymentMethod: Named | null;
  invoiceTiming: string;
  shippingAddress: (OnlineOrderAddress & { recipientName?: string | null; phone?: string | null }) | null;
  customerNote: string | null;
  document: { note: string | null } | null;
  invoice?: { number: number | null; due: Amount; payments: OnlineOrderPayment[] } | null;
  advancesHeld: Amount;
  cancelReason: string | null;
  followUp: { recoveredAt: string | null; dismissedAt: string | null; reminderCount: number } | null;
  installment: {
    terms: (Named & { id: string }) | null;
    count: number;
    downPayment: Amount;
    /** Whether the down payment has been received. */
    paid: boolean;
    rejectedAt: string | null;
  } | null;
  lines: OnlineOrderLine[];
  proofs: PaymentProof[];
  gatewayAttempts: GatewayAttempt[];
  advances: OnlineOrderAdvance[];
  refunds: (OnlineOrderPayment & { providerRequest: { status: string } | null })[];
  /** The accounts to which this user can book the money that couriers have collected. */
  courierAccounts: Pick<MoneyAccount, "id" | "name">[];
};

export type MoneyAccount = {
  id: string;
  name: string;
  type: string;
  isActive: boolean;
  balance?: Amount;
  currencyCode: string;
};
