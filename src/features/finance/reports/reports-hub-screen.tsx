/*
 * Lists the reports as a menu, grouped by subject. The fixed table `SECTIONS` is filtered by the
 * user's route access on each render, and what remains becomes menu rows that open their report.
 * Access is asked per route, so a new entry needs no permission of its own here.
 */
import { useRouter } from "expo-router";
import Calculator from "lucide-react-native/icons/calculator";
import ChartColumn from "lucide-react-native/icons/chart-column";
import ChartLine from "lucide-react-native/icons/chart-line";
import Clock from "lucide-react-native/icons/clock";
import Landmark from "lucide-react-native/icons/landmark";
import Percent from "lucide-react-native/icons/percent";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { IconComponent } from "@/ui/icon";
import { FINANCE_ROUTES, type FinanceLink, reportHref, routePathOf } from "../core/routes";
import { FinanceBackHeader } from "../kit/back-header";
import { FinanceMenuRow, FinanceMenuSection } from "../kit/menu";

/**
 * `href` does two jobs: it is where a press leads, and its path decides whether the user sees the
 * entry. The other fields are handed to the menu row as they are.
 */
type ReportEntry = { icon: IconComponent; title: string; hint: string; href: FinanceLink | string };

/**
 * Sections and reports appear in this order. Titles serve as React keys, so section titles must be
 * unique, and so must report titles within a section. The trial balance has a route of its own
 * outside `reportHref`.
 */
const SECTIONS: readonly { title: string; reports: readonly ReportEntry[] }[] = [
  {
    title: "عملکرد",
    reports: [
      {
        icon: ChartColumn,
        title: "سود و زیان",
        hint: "فروش، بهای تمام‌شده، هزینه‌ها و سود دوره",
        href: reportHref("profit-loss"),
      },
      {
        icon: Landmark,
        title: "ترازنامه",
        hint: "دارایی‌ها، بدهی‌ها و سرمایه در یک تاریخ",
        href: reportHref("balance-sheet"),
      },
    ],
  },
  {
    title: "نقدینگی",
    reports: [
      {
        icon: ChartLine,
        title: "پیش‌بینی نقدینگی",
        hint: "پول ورودی و خروجی هفته‌های پیش رو",
        href: reportHref("cash-forecast"),
      },
    ],
  },
  {
    title: "اشخاص",
    reports: [
      {
        icon: Clock,
        title: "سن مطالبات و بدهی",
        hint: "چقدر از طلب و بدهی‌ها از سررسید گذشته",
        href: reportHref("aging"),
      },
    ],
  },
  {
    title: "فروش",
    reports: [
      {
        icon: ShoppingCart,
        title: "فروش و سود ناخالص",
        hint: "فروش خالص، برگشتی‌ها و حاشیه سود به تفکیک کانال",
        href: reportHref("sales"),
      },
    ],
  },
  {
    title: "مالیات",
    reports: [
      {
        icon: Percent,
        title: "ارزش افزوده",
        hint: "مالیات فروش و خرید و مانده قابل پرداخت",
        href: reportHref("vat"),
      },
    ],
  },
  {
    title: "حسابداری",
    reports: [
      {
        icon: Calculator,
        title: "تراز آزمایشی",
        hint: "مانده بدهکار و بستانکار همه حساب‌ها",
        href: FINANCE_ROUTES.trialBalance,
      },
    ],
  },
];

/** The reports that the user may open. */
export function ReportsHubScreen() {
  const router = useRouter();
  const { bottom } = useSafeAreaInsets();
  // Answers for a route path, which is why each link goes through `routePathOf` first.
  const { canOpen } = useRouteAccess();
  // Reports are filtered first and sections second, because a section can only be known to be
  // empty once its reports have been checked. A user who may open nothing but the VAT report gets
  // one section with one row; with no access at all, only the header remains.
  const sections = SECTIONS.map(({ title, reports }) => ({
    title,
    reports: reports.filter(({ href }) => canOpen(routePathOf(href))),
  })).filter(({ reports }) => reports.length > 0);
  // `href` is taken out of the entry before the rest is spread, so the row receives only its icon,
  // title and hint, and navigation stays in `onPress`.
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="گزارش‌ها" icon={ChartColumn} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ gap: 20, paddingTop: 16, paddingBottom: bottom + 24 }}
      >
        {sections.map(({ title, reports }) => (
          <FinanceMenuSection key={title} title={title}>
            {reports.map(({ href, ...report }) => (
              <FinanceMenuRow key={report.title} {...report} onPress={() => router.push(href)} />
            ))}
          </FinanceMenuSection>
        ))}
      </ScrollView>
    </View>
  );
}
