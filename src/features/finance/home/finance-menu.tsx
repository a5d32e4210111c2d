/*
 * Builds the grouped menu of the finance start page. Each group is a list of `MenuLink` rows whose
 * `shown` flag comes from the user's route access. `MenuGroup` filters the rows, turns each `href`
 * into a press handler, and leaves out a group that has nothing to offer. The treasury and
 * document rows are built in their own functions because they also use loaded counts.
 */
import { useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Calculator from "lucide-react-native/icons/calculator";
import ChartColumn from "lucide-react-native/icons/chart-column";
import ChartLine from "lucide-react-native/icons/chart-line";
import Clock from "lucide-react-native/icons/clock";
import FileText from "lucide-react-native/icons/file-text";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Landmark from "lucide-react-native/icons/landmark";
import Layers from "lucide-react-native/icons/layers";
import Receipt from "lucide-react-native/icons/receipt";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import Users from "lucide-react-native/icons/users";
import type { ComponentProps } from "react";
import { isForbidden } from "@/core/http/reply";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { approvalsHref, documentsHref, FINANCE_ROUTES, type FinanceLink, reportHref } from "../core/routes";
import { FinanceMenuRow, FinanceMenuSection } from "../kit/menu";
import type { FinanceHome } from "./use-finance-home";

/**
 * Rows are plain data: they give an `href` in place of `onPress`, and `MenuGroup` adds the
 * handler. The other fields are passed to `FinanceMenuRow` as they are.
 */
type MenuLink = Omit<ComponentProps<typeof FinanceMenuRow>, "onPress"> & {
  /** Whether the user may open the linked screen. */
  shown: boolean;
  href: string | FinanceLink;
};

/**
 * `onActionPress` also decides whether the group is visible: with it, the heading stays even if
 * all rows are hidden. `actionLabel` alone does not have that effect.
 */
type MenuGroupProps = {
  title: string;
  rows: readonly MenuLink[];
  actionLabel?: string;
  onActionPress?: () => void;
};

/** Links to the main finance screens, without those that the user may not open. */
export function FinanceMenu({ home }: { home: FinanceHome }) {
  // Used for the link to all reports. That handler is undefined when the user may not open the
  // reports, so the reports group then disappears if both of its rows are hidden too.
  const router = useRouter();
  const { routes } = home.access;
  return (
    <>
      <MenuGroup title="خزانه" rows={treasuryRows(home)} />
      <MenuGroup
        title="اشخاص"
        rows={[
          {
            shown: routes.parties,
            icon: Users,
            title: "طلب و بدهی",
            hint: "بدهکاران و بستانکاران، صورتحساب هر شخص",
            href: FINANCE_ROUTES.parties,
          },
          {
            shown: routes.aging,
            icon: Clock,
            title: "سن مطالبات و بدهی",
            hint: "چند وقت است طلب یا بدهی مانده",
            href: reportHref("aging"),
          },
        ]}
      />
      <MenuGroup title="اسناد" rows={documentRows(home)} />
      <MenuGroup
        title="گزارش‌ها"
        actionLabel="همه گزارش‌ها"
        onActionPress={routes.reports ? () => router.push(FINANCE_ROUTES.reports) : undefined}
        rows={[
          {
            shown: routes.profitLoss,
            icon: ChartColumn,
            title: "سود و زیان",
            hint: "درآمد، هزینه و سود دوره در مقایسه با دوره قبل",
            href: reportHref("profit-loss"),
          },
          {
            shown: routes.cashForecast,
            icon: ChartLine,
            title: "پیش‌بینی نقدینگی",
            hint: "پول ورودی و خروجی هفته‌های پیش رو",
            href: reportHref("cash-forecast"),
          },
        ]}
      />
      <MenuGroup
        title="حسابداری"
        rows={[
          {
            shown: routes.journal,
            icon: FileText,
            title: "اسناد حسابداری",
            hint: "دفتر روزنامه با توضیح هر سند",
            href: FINANCE_ROUTES.journal,
          },
          {
            shown: routes.chart,
            icon: Layers,
            title: "سرفصل حساب‌ها",
            hint: "درخت حساب‌ها و گردش هر حساب",
            href: FINANCE_ROUTES.chart,
          },
          {
            shown: routes.trialBalance,
            icon: Calculator,
            title: "تراز آزمایشی",
            hint: "مانده بدهکار و بستانکار همه حساب‌ها",
            href: FINANCE_ROUTES.trialBalance,
          },
        ]}
      />
    </>
  );
}

/**
 * Takes the whole home result because the rows combine access flags with live numbers: the account
 * count goes into a hint, and the number of cheques due this week into a badge.
 */
function treasuryRows({ access: { routes }, money, cheques }: FinanceHome): MenuLink[] {
  // Counts cash and bank accounts only, not the clearing ones. With 3 accounts the hint starts
  // with "۳ حساب"; with 0, as when nothing is loaded, the count is left out so that the row never
  // claims zero accounts.
  const accounts = money.cashAndBank.length;
  const accountsHint = "موجودی و گردش هر حساب";
  return [
    {
      shown: routes.accounts,
      icon: Landmark,
      title: "صندوق و بانک",
      hint: accounts > 0 ? `${toPersianNumber(accounts)} حساب · ${accountsHint}` : accountsHint,
      href: FINANCE_ROUTES.accounts,
    },
    {
      shown: routes.cheques,
      icon: ReceiptText,
      title: "چک‌ها",
      hint: "سررسیدها، چک‌های در جریان و برگشتی",
      badge: cheques.total,
      badgeLabel: "این هفته",
      href: FINANCE_ROUTES.cheques,
    },
    {
      shown: routes.treasuryDocuments,
      icon: ArrowLeftRight,
      title: "انتقال بین حساب‌ها",
      hint: "جابه‌جایی پول بین صندوق و بانک",
      href: documentsHref("TRANSFER"),
    },
  ];
}

/**
 * The receipts row depends on `treasuryDocuments`, the same flag as the transfer row in
 * `treasuryRows`, so the two appear and disappear together. The approvals row needs more than its
 * route flag: it is also hidden when the approvals request was refused as forbidden. Its hint
 * depends on `canApprove`, since the list holds either documents to decide on or the user's own
 * waiting ones.
 */
function documentRows({ access: { routes }, approvals }: FinanceHome): MenuLink[] {
  return [
    {
      shown: routes.treasuryDocuments,
      icon: HandCoins,
      title: "دریافت و پرداخت",
      hint: "همه دریافت‌ها و پرداخت‌ها با جستجو و فیلتر",
      href: documentsHref("RECEIPT"),
    },
    {
      shown: routes.expenseDocuments,
      icon: Receipt,
      title: "هزینه‌ها",
      hint: "هزینه‌های ثبت‌شده، پرداخت‌شده یا نسیه",
      href: documentsHref("EXPENSE"),
    },
    {
      shown: routes.approvals && !isForbidden(approvals.error),
      icon: ShieldCheck,
      title: "در انتظار تأیید",
      hint: approvals.canApprove ? "اسنادی که باید تأیید یا رد کنید" : "اسناد شما که منتظر تأیید هستند",
      badge: approvals.pending,
      badgeLabel: "مورد",
      href: approvalsHref(),
    },
  ];
}

/**
 * `shown` and `href` are taken out before the rest is spread, so they do not reach
 * `FinanceMenuRow` as props. The title is the React key, so two rows in one group must not share a
 * title.
 */
function MenuGroup({ title, rows, actionLabel, onActionPress }: MenuGroupProps) {
  const router = useRouter();
  const shown = rows.filter((row) => row.shown);
  // An empty group is kept only for its action. A user who may open the reports list but neither
  // of the two linked reports still sees that heading with its link.
  if (shown.length === 0 && !onActionPress) return null;
  return (
    <FinanceMenuSection title={title} actionLabel={actionLabel} onActionPress={onActionPress}>
      {shown.map(({ shown: _, href, ...row }) => (
        <FinanceMenuRow key={row.title} {...row} onPress={() => router.push(href)} />
      ))}
    </FinanceMenuSection>
  );
}
