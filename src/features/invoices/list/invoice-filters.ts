/*
 * Defines the filters of the invoice list and turns the user's choices into a request. In the
 * choices, "all" stands for no filter, and it is dropped before the request is built.
 */
import Banknote from "lucide-react-native/icons/banknote";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Receipt from "lucide-react-native/icons/receipt";
import {
  INVOICE_KIND_LABELS,
  INVOICE_PAYMENT_TYPE_LABELS,
  INVOICE_STATUS_LABELS,
} from "@/domain/invoices/labels";
import type { InvoiceListFilters } from "@/domain/invoices/records";
import { searchTextOf } from "@/domain/orders/order-number";

const optionsOf = (all: string, labels: Record<string, string>) => [
  { value: "all", label: all },
  ...Object.entries(labels).map(([value, label]) => ({ value, label })),
];

/** The filters of the list. Each `name` is the field of the request that the filter sets. */
export const INVOICE_FILTERS = [
  {
    name: "status",
    placeholder: "وضعیت",
    icon: CircleCheck,
    options: optionsOf("همه وضعیت‌ها", INVOICE_STATUS_LABELS),
  },
  {
    name: "kind",
    placeholder: "نوع",
    icon: Receipt,
    options: optionsOf("همه نوع‌ها", INVOICE_KIND_LABELS),
  },
  {
    name: "paymentType",
    placeholder: "پرداخت",
    icon: Banknote,
    options: optionsOf("نقدی و نسیه", INVOICE_PAYMENT_TYPE_LABELS),
  },
] as const;

type FilterName = (typeof INVOICE_FILTERS)[number]["name"];
/**
 * `Pick` makes the compiler reject a filter whose `name` is not a field of the request.
 */
export type InvoiceFilterChoices = Record<keyof Pick<InvoiceListFilters, FilterName>, string>;

export const NO_FILTERS: InvoiceFilterChoices = { status: "all", kind: "all", paymentType: "all" };

export function invoiceListRequest(choices: InvoiceFilterChoices, search: string): InvoiceListFilters {
  // Status "DRAFT" with the rest on "all" becomes `{ status: ["DRAFT"], limit: 50 }`. Each choice
  // is wrapped in an array, and an empty search adds no field.
  const chosen = Object.entries(choices).filter(([, value]) => value !== "all");
  return {
    ...Object.fromEntries(chosen.map(([name, value]) => [name, [value]])),
    ...(search && { search: searchTextOf(search) }),
    limit: 50,
  };
}
