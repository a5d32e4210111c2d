/*
 * Describes four money tiles as static data: which figure a tile shows, who may see it and where a
 * press leads. No amounts live here. A consumer looks up the figure by `key`, then passes its
 * value to `toneOf` and its value and count to `metaOf`, which derive the colour and the small
 * text at that moment.
 */
import ReceiptText from "lucide-react-native/icons/receipt-text";
import TrendingUp from "lucide-react-native/icons/trending-up";
import Users from "lucide-react-native/icons/users";
import Wallet from "lucide-react-native/icons/wallet";
import type { PermissionKey } from "@/domain/access/permission-records";
import { type AmountTone, type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import type { IconComponent } from "@/ui/icon";
import { FINANCE_ROUTES, type FinanceLink, reportHref } from "../core/routes";

export type HomeTile = {
  /** The key of the figure in the service's dashboard response. */
  key: string;
  label: string;
  icon: IconComponent;
  permission: PermissionKey;
  /** The tile is shown only to users who may open this route. */
  access: string;
  /**
   * Serves as the fallback target when `report` is absent or closed to the user.
   */
  opens: string;
  /** Opened instead of `opens` if the user may see this report. */
  report?: FinanceLink;
  /**
   * Optional: the receivables and cheques tiles leave it out, so a caller needs a tone of its own
   * for them.
   */
  toneOf?: (value: FinanceMoneyValue) => AmountTone | "auto";
  metaOf: (value: FinanceMoneyValue, count: number) => string;
};

/**
 * Shows a count only when it is positive: 3 gives "۳ فقره", while 0 gives the text in `none`.
 */
const counted = (count: number, none: string) => (count > 0 ? `${toPersianNumber(count)} فقره` : none);

export const HOME_TILES: readonly HomeTile[] = [
  {
    key: "cashBalance",
    label: "موجودی نقد و بانک",
    icon: Wallet,
    permission: "treasury.view",
    access: "finance/accounts",
    opens: FINANCE_ROUTES.accounts,
    // Only an amount below zero gets the "out" tone; a balance of exactly zero stays "plain".
    toneOf: (value) => (parseMoney(value) < 0 ? "out" : "plain"),
    metaOf: () => "صندوق، بانک و تنخواه",
  },
  {
    key: "overdueReceivables",
    label: "طلب سررسیدگذشته",
    icon: Users,
    permission: "parties.view",
    access: "finance/parties",
    opens: FINANCE_ROUTES.parties,
    report: reportHref("aging"),
    metaOf: (_, count) => counted(count, "از مشتریان"),
  },
  {
    key: "chequesThisWeek",
    label: "چک‌های این هفته",
    icon: ReceiptText,
    permission: "cheques.view",
    access: "finance/cheques",
    opens: FINANCE_ROUTES.cheques,
    metaOf: (_, count) => counted(count, "چکی سررسید نمی‌شود"),
  },
  {
    key: "netProfit",
    label: "سود خالص این ماه",
    icon: TrendingUp,
    permission: "reports.financial.profit_loss",
    access: "finance",
    opens: FINANCE_ROUTES.home,
    // Leaves the choice of tone to the component that draws the amount, instead of testing the
    // sign here as the cash tile does.
    toneOf: () => "auto",
    metaOf: (value) => (parseMoney(value) < 0 ? "زیان" : ""),
  },
];
