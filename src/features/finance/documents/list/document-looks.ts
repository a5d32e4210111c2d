/*
 * Holds the icon, empty-state texts and search placeholder for each document type, as constant
 * tables that the list, its rows and its search box look up by type.
 */
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import type { IconComponent } from "@/ui/icon";
import type { DocumentType } from "../document-types";

/**
 * `Record` requires an entry for each document type, so a type added to `DocumentType` does not
 * compile until each table here has it. That is why the lookups need no fallback.
 */
type ByType<Look> = Readonly<Record<DocumentType, Look>>;

/**
 * Receipts and payments share an icon, so the icon alone does not tell them apart.
 */
export const DOCUMENT_TYPE_ICONS: ByType<IconComponent> = {
  RECEIPT: HandCoins,
  PAYMENT: HandCoins,
  EXPENSE: Receipt,
  TRANSFER: ArrowLeftRight,
};

/** Texts for a shop without documents of a type. `action` labels the button that opens the form for the first one. */
export const DOCUMENT_EMPTY_STATES: ByType<{ title: string; description: string; action: string }> = {
  RECEIPT: {
    title: "هنوز دریافتی ثبت نشده",
    description: "پولی که از مشتری‌ها می‌گیرید اینجا می‌آید.",
    action: "ثبت دریافت",
  },
  PAYMENT: {
    title: "هنوز پرداختی ثبت نشده",
    description: "پولی که به تأمین‌کننده‌ها و دیگران می‌دهید اینجا می‌آید.",
    action: "ثبت پرداخت",
  },
  EXPENSE: {
    title: "هنوز هزینه‌ای ثبت نشده",
    description: "اجاره، قبض‌ها و دیگر هزینه‌های فروشگاه اینجا می‌آید.",
    action: "ثبت هزینه",
  },
  TRANSFER: {
    title: "هنوز انتقالی ثبت نشده",
    description: "جابه‌جایی پول بین صندوق و بانک اینجا می‌آید.",
    action: "انتقال بین حساب‌ها",
  },
};

/**
 * One text for both voucher types, so an edit here changes receipts and payments together.
 */
const VOUCHER_SEARCH = "شماره، نام شخص، شرح یا شمارهٔ پیگیری";

export const DOCUMENT_SEARCH_PLACEHOLDERS: ByType<string> = {
  RECEIPT: VOUCHER_SEARCH,
  PAYMENT: VOUCHER_SEARCH,
  EXPENSE: "شماره، شرح، شخص یا سرفصل",
  TRANSFER: "شماره، حساب یا شرح",
};
