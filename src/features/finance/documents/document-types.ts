import { DOCUMENT_STATUS_LABELS, type DocumentStatus } from "@/domain/accounting/document-status";

export type DocumentType = "RECEIPT" | "PAYMENT" | "EXPENSE" | "TRANSFER";
/** Filters that are sent as `view`, not as `status`. The status filter offers them next to the statuses. */
export type DocumentView = "unallocated" | "unpaid";
export type StatusOption = { value: DocumentStatus | DocumentView; label: string };

export const DOCUMENT_TYPE_OPTIONS: readonly { value: DocumentType; label: string }[] = [
  { value: "RECEIPT", label: "دریافت" },
  { value: "PAYMENT", label: "پرداخت" },
  { value: "EXPENSE", label: "هزینه" },
  { value: "TRANSFER", label: "انتقال" },
];

const STATUS_OPTIONS = Object.entries(DOCUMENT_STATUS_LABELS).map(([value, label]) => ({
  value: value as DocumentStatus,
  label,
}));
const UNALLOCATED: StatusOption = { value: "unallocated", label: "تخصیص‌نیافته" };
const UNPAID: StatusOption = { value: "unpaid", label: "پرداخت‌نشده" };

const VOUCHERS = {
  supports: { party: true, account: true, serverSearch: true },
  statuses: [...STATUS_OPTIONS, UNALLOCATED],
};
const TYPES = {
  RECEIPT: VOUCHERS,
  PAYMENT: VOUCHERS,
  EXPENSE: {
    supports: { party: true, account: false, serverSearch: true },
    statuses: [...STATUS_OPTIONS, UNPAID],
  },
  TRANSFER: {
    supports: { party: false, account: true, serverSearch: false },
    statuses: STATUS_OPTIONS,
  },
} satisfies Record<DocumentType, { supports: Record<string, boolean>; statuses: readonly StatusOption[] }>;

export const isDocumentType = (text: string): text is DocumentType => Object.hasOwn(TYPES, text);

export function parseDocumentType(param: string | string[] | undefined): DocumentType {
  const [text = ""] = [param].flat();
  return isDocumentType(text) ? text : "RECEIPT";
}

/** Which filters the list of a type supports. Without `serverSearch`, the app itself searches the loaded rows. */
export const documentTypeSupports = (type: DocumentType) => TYPES[type].supports;

export const documentStatusOptions = (type: DocumentType): readonly StatusOption[] => TYPES[type].statuses;

/** Returns the value if it is one of the status options for the type, else "", which means any status. */
export function normalizeStatusFilter(type: DocumentType, value: string): StatusOption["value"] | "" {
  return documentStatusOptions(type).find((option) => option.value === value)?.value ?? "";
}

export function documentStatusFilterLabel(type: DocumentType, value: string): string {
  return documentStatusOptions(type).find((option) => option.value === value)?.label ?? "";
}
