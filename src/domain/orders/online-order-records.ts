import type { OnlineOrderAddress } from "./online-order";

// Online orders as the service sends them. Amounts are decimal texts in the order's currency.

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

/** Money that came in or went out for an order. */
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
  /** The provider can send money back by itself. */
  providerRefunds: boolean;
  /** Bought now and paid later, at a provider that wants to hear of the delivery. */
  bnpl: boolean;
  delivery: { status: string; result: string | null } | null;
};

/** What a customer sends to show that he has paid by card. */
export type PaymentProof = {
  id: string;
  status: string;
  amount: Amount;
  /** The order's own when there is none. */
  currency: string | null;
  paymentMethod: Named | null;
  payerReference: string | null;
  reviewNote: string | null;
};

/** What may be done to the order now, as far as the order itself goes. */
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
  /** None for a guest. */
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
    /** The down payment has arrived. */
    paid: boolean;
    rejectedAt: string | null;
  } | null;
  lines: OnlineOrderLine[];
  proofs: PaymentProof[];
  gatewayAttempts: GatewayAttempt[];
  advances: OnlineOrderAdvance[];
  refunds: (OnlineOrderPayment & { providerRequest: { status: string } | null })[];
  /** Where the money that couriers have collected can be booked by this user. */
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
