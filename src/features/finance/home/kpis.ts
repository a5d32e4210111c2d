/*
 * Defines the periods the user can choose and the key figures of the finance home as plain data.
 * The entries say how a figure is labelled, who may see it and which screens it can lead to, while
 * the amounts come from the dashboard response and are matched by `key`. `useFinanceAccess`
 * filters the figures by `permission`, and the summary block lays out what is left, so the array
 * order survives to the screen.
 */
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import HandCoins from "lucide-react-native/icons/hand-coins";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import TrendingUp from "lucide-react-native/icons/trending-up";
import Truck from "lucide-react-native/icons/truck";
import Users from "lucide-react-native/icons/users";
import type { PermissionKey } from "@/domain/access/permission-records";
import type { AmountTone } from "@/domain/accounting/money-values";
import type { IconComponent } from "@/ui/icon";
import type { FinancePeriod } from "../core/dashboard-api";
import { FINANCE_ROUTES, type FinanceLink, financeHref, reportHref } from "../core/routes";

/**
 * The order here is the order of the tabs. The summary heading also finds its label in this list
 * by `value`, so a new period needs an entry here to get a name.
 */
export const FINANCE_PERIOD_OPTIONS: readonly { value: FinancePeriod; label: string }[] = [
  { value: "today", label: "امروز" },
  { value: "week", label: "این هفته" },
  { value: "month", label: "این ماه" },
];

export type FinanceKpi = {
  /** The key of the figure in the service's dashboard response. */
  key: string;
  label: string;
  icon: IconComponent;
  /**
   * With "auto" the component that draws the amount picks the tone; net profit is the one figure
   * here that uses it.
   */
  tone: AmountTone | "auto";
  permission: PermissionKey;
  /**
   * May be left out: net profit has neither `opens` nor `report`, so its card does not react to a
   * press.
   */
  opens?: string | FinanceLink;
  /** Opened instead of `opens` if the user may see this report. */
  report?: FinanceLink;
  /**
   * Must be true for the card to show the count from the response; otherwise a count that arrives
   * is ignored.
   */
  hasCount?: boolean;
};

/**
 * Shared by both payables figures, so they lead to the same view of the parties list. Overdue
 * payables try the aging report first.
 */
const CREDITORS = financeHref(FINANCE_ROUTES.parties, { view: "creditors" });

/** Shown in this order, two per row. */
export const FINANCE_HOME_KPIS: readonly FinanceKpi[] = [
  {
    key: "collected",
    label: "وصول‌شده",
    icon: HandCoins,
    tone: "plain",
    permission: "sales.view_amounts",
    opens: FINANCE_ROUTES.activity,
  },
  {
    key: "netProfit",
    label: "سود خالص",
    icon: TrendingUp,
    tone: "auto",
    permission: "reports.financial.profit_loss",
  },
  {
    key: "overdueReceivables",
    label: "طلب سررسیدگذشته",
    icon: Users,
    tone: "plain",
    permission: "parties.view",
    opens: FINANCE_ROUTES.parties,
    report: reportHref("aging"),
    hasCount: true,
  },
  {
    key: "overduePayables",
    label: "بدهی سررسیدگذشته",
    icon: Truck,
    tone: "plain",
    permission: "parties.view",
    opens: CREDITORS,
    report: reportHref("aging", { side: "PAYABLE" }),
    hasCount: true,
  },
  {
    key: "payablesDueSoon",
    label: "پرداخت‌های این هفته",
    icon: CalendarClock,
    tone: "plain",
    permission: "parties.view",
    opens: CREDITORS,
    hasCount: true,
  },
  {
    key: "chequesThisWeek",
    label: "چک‌های این هفته",
    icon: ReceiptText,
    tone: "plain",
    permission: "cheques.view",
    opens: FINANCE_ROUTES.cheques,
    hasCount: true,
  },
];
