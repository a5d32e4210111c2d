import type { ManualDiscountType } from "@/domain/orders/calculator";
import type { InstallmentSelection, ScheduleRow } from "@/domain/orders/installment";
import type { InvoiceAdjustmentDirection, InvoiceAdjustmentMode } from "@/domain/orders/invoice-adjustments";
import type { OrderChannel } from "@/domain/orders/status";

/** The cart has one line per variant. Prices are in major units. */
export interface CartLine {
  variantId: number;
  productId: number;
  name: string;
  sku: string | null;
  barcode: string | null;
  imageUrl: string | null;
  /** The branch's stock when the product was added to the cart. */
  branchInventoryQuantity: number;
  infiniteInventory?: true;
  quantity: number;
  unitPrice: number;
  currencyCode: string;
  /** Whether the cashier typed the price. Otherwise, the service determines it. */
  priceEdited: boolean;
  /** The foreign price that `unitPrice` was converted from at the day's rate. Ignored if `priceEdited`. */
  referencePrice?: { price: number; currencyCode: string };
  variantTitle?: string;
}

export interface SalePayment {
  paymentMethodId: number;
  paymentMethodLabel: string;
  amount: number;
  details?: string;
  /** Paid from the customer's credit, which is spent only when the sale is recorded. */
  fromCredit?: boolean;
}

export interface SaleAdjustmentRow {
  key: string;
  typeId: string;
  name: string;
  direction: InvoiceAdjustmentDirection;
  mode: InvoiceAdjustmentMode;
  value: number;
}

export interface SaleShipping {
  shippingCost: number;
  shippingFirstName: string;
  shippingLastName: string;
  shippingMobile: string;
  shippingEmail: string;
  shippingState: string;
  shippingCity: string;
  shippingPostalCode: string;
  shippingAddress: string;
}

/** Items of an earlier order that the customer returns in exchange for those of this sale. */
export interface SaleExchange {
  originOrderId: number;
  originInvoiceId: string;
  originNumber: string;
  branchId: number;
  customerId: number | null;
  lines: {
    lineId: string;
    variantId: number;
    name: string;
    quantity: number;
    returnedBefore: number;
  }[];
}

/** A submitted sale that has had no reply, so the service may have recorded it. */
export interface UnansweredSubmission {
  commandKey: string;
  /** Fingerprints of the carts sent under `commandKey`. There are several if the cart was changed between attempts. */
  carts: string[];
  /** The `carts` sent before the cart was emptied and refilled. The same items may now be for the next customer. */
  beforeRefill?: string[];
  /** Whether the seller was told that the sale is recorded. From then on, even an identical cart is another sale. */
  isRecorded?: boolean;
}

/** What the receipt shows about a sale in installments. */
export interface InstallmentSalePreview {
  termsName: string;
  count: number;
  downPayment: number;
  financedAmount: number;
  totalAmount: number;
  schedule: ScheduleRow[];
}

export interface CompletedSale {
  orderId: number | null;
  total: number;
  count: number;
  firstSale: boolean;
  /** The exchange rates at which the sale's foreign prices were converted. */
  rates?: { title: string; value: string; to: string; observedAt: string; isStale: boolean }[];
  adjustments?: { name: string; direction: InvoiceAdjustmentDirection; amount: number }[];
  deposit?: {
    salesOrderId: number | string;
    number: string | number | null;
    currency: string | null;
    paid: number;
    remaining: number;
    dueDate: string | null;
    /** Names of products that could not be set aside. */
    unreserved: string[];
  };
  installment?: InstallmentSalePreview | null;
  credit?: { paid: number; remaining: number; uncertain: boolean } | null;
  exchange?: {
    originNumber: string;
    returnTotal: number;
    toOrigin: number;
    saleTotal: number;
    difference: number;
    paidIn: number;
    paidOut: number;
    onAccount: number;
    keptAsCredit: number;
  };
}

export interface Sale {
  items: CartLine[];
  customerId: number | null;
  description: string;
  orderChannel: OrderChannel;
  shipping: SaleShipping;
  selectedAddressId: string;
  payments: SalePayment[];
  discountCodeInput: string;
  appliedDiscountCodes: string[];
  manualDiscountType: ManualDiscountType | "";
  manualDiscountValue: number;
  adjustments: SaleAdjustmentRow[];
  depositDueDate: string | null;
  installment: InstallmentSelection | null;
  exchange: SaleExchange | null;
  unanswered: UnansweredSubmission | null;
  lastSale: CompletedSale | null;
}

/** The part of an unfinished sale that is stored, and so survives a restart. */
export interface SaleDraft extends Omit<Sale, "selectedAddressId" | "installment" | "exchange" | "lastSale"> {
  /** 0 until a branch is chosen. */
  branchId: number;
  /** The branch to switch back to after an exchange, or after a sale that began as one. Null in any other sale. */
  branchBefore: number | null;
}

export const DEFAULT_SHIPPING: SaleShipping = {
  shippingCost: 0,
  shippingFirstName: "",
  shippingLastName: "",
  shippingMobile: "",
  shippingEmail: "",
  shippingState: "",
  shippingCity: "",
  shippingPostalCode: "",
  shippingAddress: "",
};

export const EMPTY_DISCOUNT: Pick<
  Sale,
  "discountCodeInput" | "appliedDiscountCodes" | "manualDiscountType" | "manualDiscountValue"
> = { discountCodeInput: "", appliedDiscountCodes: [], manualDiscountType: "", manualDiscountValue: 0 };

export const EMPTY_SALE: Sale = {
  items: [],
  customerId: null,
  description: "",
  orderChannel: "in_person",
  shipping: DEFAULT_SHIPPING,
  selectedAddressId: "",
  payments: [],
  ...EMPTY_DISCOUNT,
  adjustments: [],
  depositDueDate: null,
  installment: null,
  exchange: null,
  unanswered: null,
  lastSale: null,
};
