/*
 * Offers a sheet of recording actions, cut down to those whose screen the user may open. The
 * actions are a static table, and the link in an entry serves twice: its path is checked against
 * the user's route access, and the full link is pushed when the row is pressed. The parent owns
 * the open state, and a press closes the sheet through `onClose` before it navigates.
 */
import { type Href, useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Banknote from "lucide-react-native/icons/banknote";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Receipt from "lucide-react-native/icons/receipt";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { IconComponent } from "@/ui/icon";
import {
  FINANCE_ROUTES,
  type FinanceLink,
  recordTransferHref,
  recordVoucherHref,
  routePathOf,
} from "../core/routes";
import { FinanceSheet } from "../kit/finance-sheet";
import { FinanceMenuRow } from "../kit/menu";
import { FinanceCardGroup } from "../kit/section";

type QuickRecordAction = {
  key: string;
  icon: IconComponent;
  title: string;
  hint: string;
  /**
   * Either a plain route or a link object that carries parameters, such as the voucher kind.
   */
  href: string | FinanceLink;
};

/**
 * The array order is the order of the rows, and `key` must stay unique because it is the React
 * key. Receipt and cheque both record a "RECEIPT" voucher; the cheque entry differs by passing the
 * method "CHEQUE" along.
 */
export const QUICK_RECORD_ACTIONS: readonly QuickRecordAction[] = [
  {
    key: "receipt",
    icon: HandCoins,
    title: "دریافت",
    hint: "پولی که از مشتری یا شخصی گرفته‌اید",
    href: recordVoucherHref("RECEIPT"),
  },
  {
    key: "payment",
    icon: Banknote,
    title: "پرداخت",
    hint: "پولی که به تأمین‌کننده یا شخصی داده‌اید",
    href: recordVoucherHref("PAYMENT"),
  },
  {
    key: "expense",
    icon: Receipt,
    title: "هزینه",
    hint: "اجاره، قبض، حقوق و هزینه‌های دیگر",
    href: FINANCE_ROUTES.recordExpense,
  },
  {
    key: "purchase",
    icon: ShoppingCart,
    title: "فاکتور خرید",
    hint: "خرید کالا از تأمین‌کننده (بدهی تا زمان پرداخت)",
    href: FINANCE_ROUTES.recordPurchase,
  },
  {
    key: "transfer",
    icon: ArrowLeftRight,
    title: "انتقال بین حساب‌ها",
    hint: "جابه‌جایی پول بین صندوق و بانک",
    href: recordTransferHref(),
  },
  {
    key: "cheque",
    icon: ReceiptText,
    title: "چک دریافتی",
    hint: "چکی که از مشتری گرفته‌اید",
    href: recordVoucherHref("RECEIPT", null, { method: "CHEQUE" }),
  },
];

/** Lists the finance documents that the user may record: receipts, payments, expenses and so on. */
export function QuickActionsSheet({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  // Access is checked on the path that `routePathOf` takes from the link, because `href` may be an
  // object rather than a string. The rows come from this filtered list, so an action the user
  // cannot open is absent rather than disabled.
  const actions = QUICK_RECORD_ACTIONS.filter(({ href }) => canOpen(routePathOf(href)));
  // Asks the parent to close the sheet first, so that it does not stay open on this screen when
  // the user navigates back.
  const open = (href: Href) => {
    onClose();
    router.push(href);
  };
  // The separator test uses the length of the filtered list, so the last visible row has no line
  // below it. With four permitted actions, rows 0 to 2 get a separator and row 3 does not.
  return (
    <FinanceSheet isOpen={isOpen} onClose={onClose} title="ثبت سریع" scrolls>
      <FinanceCardGroup style={{ marginHorizontal: 0 }}>
        {actions.map(({ key, icon, title, hint, href }, index) => (
          <FinanceMenuRow
            key={key}
            icon={icon}
            title={title}
            hint={hint}
            separator={index < actions.length - 1}
            onPress={() => open(href)}
          />
        ))}
      </FinanceCardGroup>
    </FinanceSheet>
  );
}
