/*
 * Describes, as types only, how an order looks in a list, in full detail and when part of it is to
 * be returned; nothing here checks a value at run time. The larger records are composed of small
 * shared ones for currency, recipient, tracking and coordinates. Users, payment methods and
 * variants are embedded as short references, and each place that holds one must allow for null.
 * The status types are the keys of the label tables in `./status`, so a status added there is at
 * once a legal value here.
 */
import type {
  OrderChannel,
  OrderPaymentStatus,
  OrderStatus,
  PaymentReceiptStatus,
  ReturnStatus,
} from "./status";

// Orders as the app's screens use them. Amounts are numbers in major units, neither converted nor rounded by the app.
// An optional amount is undefined if the service sent none, or none that can be read.

export interface CurrencyFields {
  currencyId?: number;
  currencyCode: string | null;
  currencySymbol: string | null;
}

export interface OrderUserRef {
  id: number;
  firstName: string;
  lastName: string | null;
  mobile: string | null;
}

export interface PaymentMethodRef {
  id: number;
  name: string;
  type: string;
}

/**
 * `RECIPIENT_FIELDS` in `shipments.ts` repeats these eight names without a link between the two. A
 * field added only here still compiles, but `normalizeOrderShipment` leaves it out.
 */
export interface OrderRecipient {
  shippingFirstName: string | null;
  shippingLastName: string | null;
  shippingMobile: string | null;
  shippingEmail: string | null;
  shippingState: string | null;
  shippingCity: string | null;
  shippingPostalCode: string | null;
  shippingAddress: string | null;
}

/**
 * Orders and their shipments both extend this, so either kind of record fits the input of
 * `normalizeOrderShipment`. The four tracking fields are repeated in `TRACKING_FIELDS` there.
 */
interface ShipmentFields extends OrderRecipient {
  shippingMethodId: number | null;
  shippingZoneMethodId: number | null;
  trackingCode: string | null;
  trackingUrl: string | null;
  trackingProvider: string | null;
  shippedAt: string | null;
}

/**
 * A coordinate may arrive as text, so convert it before calculating with it.
 */
interface ShipmentPlace {
  shippingLatitude: number | string | null;
  shippingLongitude: number | string | null;
}

export interface OrderShipmentRecord extends ShipmentFields, ShipmentPlace {
  id: number;
  shippingCost?: number;
}

export interface OrderListItem extends CurrencyFields, ShipmentFields {
  id: number;
  orderNumber: string;
  description: string | null;
  status: OrderStatus;
  paymentStatus: OrderPaymentStatus;
  createdAt: string;
  total?: number;
  user: OrderUserRef | null;
  customer: OrderUserRef | null;
  hasReturn?: boolean;
  orderChannel: OrderChannel;
  shipmentId: number | null;
  shipments: OrderShipmentRecord[];
  hasPendingPaymentReceipt?: boolean;
}

export interface OrderDetail extends CurrencyFields, ShipmentFields, ShipmentPlace {
  id: number;
  orderNumber: string;
  status: OrderStatus;
  /**
   * Optional here but required in `OrderListItem`. `showsPaymentStatus` takes a missing value as
   * "PENDING", so a cancelled order without a payment status shows none.
   */
  paymentStatus?: OrderPaymentStatus;
  createdAt: string;
  updatedAt: string;
  description: string | null;
  customerNote: string | null;
  localId: string | null;
  salesInvoiceId: string | null;
  branchId: number;
  customerId: number | null;
  subtotal?: number;
  discountTotal?: number;
  taxAmount?: number;
  total?: number;
  shippingCost?: number;
  paidAt: string | null;
  shipmentId: number | null;
  paymentMethod: PaymentMethodRef | null;
  user: OrderUserRef | null;
  customer: OrderUserRef | null;
  items: OrderDetailItem[];
  payments: OrderPayment[];
  adjustments: OrderAdjustment[];
  depositDueDate: string | null;
  /**
   * Required, unlike the optional amounts above, so a missing value can't be told from 0 here.
   */
  depositForfeitedAmount: number;
  depositForfeitedAt: string | null;
  depositForfeitReason: string | null;
  installmentTermsId: number | null;
  installmentCount: number | null;
  /**
   * The three installment times are independent of each other: the type does not rule out that
   * both approval and rejection are set, so code that shows one state must choose which to test
   * first.
   */
  installmentRequestedAt: string | null;
  installmentApprovedAt: string | null;
  installmentRejectedAt: string | null;
  installmentRejectReason: string | null;
  revisionNo: number;
  revisionReason: string | null;
  /**
   * Undefined means that the return requests are not known, which differs from an empty list. The
   * same holds for `paymentReceipts`.
   */
  returnRequests?: OrderReturnRequest[];
  shipments: OrderShipmentRecord[];
  paymentReceipts?: OrderPaymentReceipt[];
  hasPendingPaymentReceipt?: boolean;
}

export interface OrderDetailItem extends CurrencyFields {
  id: number;
  quantity: number;
  unitPrice?: number;
  subtotal?: number;
  purchasePrice?: number;
  /**
   * Null is possible at two levels: the item may have no variant, and a variant may have no
   * product. Reading the product name needs a check for both.
   */
  variant: {
    id: number;
    sku: string | null;
    barcode: string | null;
    product: { id: number; name: string; imageUrl: string | null } | null;
  } | null;
  inventoryTransactions?: OrderItemTransaction[];
}

export interface OrderItemTransaction extends CurrencyFields {
  id: number;
  type: string;
  quantity: number;
  unitCost?: number;
  totalCost?: number;
  createdAt: string;
  inventory: { id: number; branch: { id: number; name: string } | null } | null;
  /**
   * An intersection, because an inline object type cannot extend `CurrencyFields`. The lot has its
   * own currency, so its `unitCost` must not be compared with that of the transaction before the
   * currencies are.
   */
  lot:
    | ({
        id: number;
        expiryDate: string | null;
        receivedAt: string | null;
        unitCost?: number;
      } & CurrencyFields)
    | null;
}

export interface OrderPayment extends CurrencyFields {
  id: number;
  paymentMethod: PaymentMethodRef | null;
  /**
   * Required and already a number. Data that has not got this far fits `OrderPaymentRow` instead.
   */
  amount: number;
  createdAt: string;
  /**
   * A plain string, so the compiler does not catch a misspelled status. `settledPayments` keeps
   * "SUCCEEDED" and missing values, and does not look at `direction`, so its result mixes money in
   * and money out.
   */
  status: string;
  /** "IN" is money received, "OUT" money paid back. */
  direction: string;
  type: string | null;
  saleReturnId: number | null;
  paymentMethodTypeSnapshot: string | null;
}

/** An `OrderPayment` of which any field may be missing, and whose amount may still be a string. */
export type OrderPaymentRow = Partial<Omit<OrderPayment, "amount" | "paymentMethod">> & {
  amount?: number | string | null;
  paymentMethod?: Partial<PaymentMethodRef> | null;
};

/**
 * Has no currency of its own, unlike items and payments, so the currency has to come from the
 * order that holds it. `amount` means nothing without `direction`.
 */
export interface OrderAdjustment {
  id: number;
  name: string;
  direction: "ADDITION" | "DEDUCTION";
  amount: number;
}

/** A variant of which only the SKU, the barcode and the product name are known. */
export interface OrderVariantRef {
  sku: string | null;
  barcode: string | null;
  product: { name: string } | null;
}

export interface OrderReturnRequest extends CurrencyFields {
  id: number;
  status: ReturnStatus;
  reason: string | null;
  notes: string | null;
  refundAmount?: number;
  refundPaymentMethod: PaymentMethodRef | null;
  requestedAt: string | null;
  createdAt: string;
  items: OrderReturnRequestLine[];
}

export interface OrderReturnRequestLine extends CurrencyFields {
  id: number;
  saleOrderItemId: number | null;
  /**
   * The variant's id stands here because `OrderVariantRef` has none; it is available even when
   * `variant` is null.
   */
  variantId: number;
  quantity: number;
  unitPrice?: number;
  subtotal?: number;
  variant: OrderVariantRef | null;
}

export interface OrderPaymentReceipt extends CurrencyFields {
  id: number;
  saleOrderId: number;
  paymentTransactionId: number | null;
  paymentMethodId: number;
  assetId: number;
  source: string;
  amount?: number;
  status: PaymentReceiptStatus;
  submittedByUserId: number | null;
  submittedByUser: OrderUserRef | null;
  submittedAt: string;
  reviewAdminId: number | null;
  /**
   * The contents are not typed, here and in `asset`, so a value has to be narrowed before use.
   */
  reviewAdmin: Readonly<Record<string, unknown>> | null;
  reviewedAt: string | null;
  rejectReason: string | null;
  asset: Readonly<Record<string, unknown>> | null;
  paymentMethod: PaymentMethodRef | null;
}

/** An order with the quantities that can still be returned. */
export interface OrderReturnInfo extends CurrencyFields {
  id: number;
  orderNumber: string;
  createdAt: string;
  status: OrderStatus;
  total?: number;
  paidAmount?: number;
  customer: OrderUserRef | null;
  revisionNo: number;
  items: OrderReturnInfoLine[];
}

export interface OrderReturnInfoLine extends CurrencyFields {
  id: number;
  /** `lineId` and `lineNo` are the line's id and number in the order's sales invoice. */
  lineId: string | null;
  lineNo: number | null;
  variantId: number;
  quantity: number;
  /**
   * Required, whereas the price of an `OrderDetailItem` or an `OrderReturnRequestLine` may be
   * undefined.
   */
  unitPrice: number;
  subtotal?: number;
  /**
   * Separate from `unitPrice`, and possibly undefined; a refund should not assume that the two are
   * equal.
   */
  refundableUnitAmount?: number;
  returnedQuantity: number;
  /**
   * Supplied as a value of its own. The type does not tie it to `quantity` minus
   * `returnedQuantity`.
   */
  returnableQuantity: number;
  variant: OrderVariantRef | null;
}
