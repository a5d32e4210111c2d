/*
 * Shows the summary part of the finance home: a heading, a period switcher, a grid of figures and
 * a sheet that defines them. The period and the query belong to `useFinanceHome`; a switch calls
 * `setPeriod`, which changes the query, and the new figures come back through `home`. The
 * permitted figures in `access.kpis` decide which cards exist, while `summary.cardsByKey` supplies
 * their amounts. Only the open state of the definitions sheet is kept here.
 */
import { useRouter } from "expo-router";
import Info from "lucide-react-native/icons/info";
import { useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { isForbidden } from "@/core/http/reply";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { FinancePeriod } from "../core/dashboard-api";
import { routePathOf } from "../core/routes";
import { FinanceInlineRetry, hasFailed } from "../kit/inline-retry";
import { SegmentedTabs } from "../kit/segmented-tabs";
import { FinanceStatCard } from "../kit/stat-card";
import { KpiDefinitionsSheet } from "./kpi-definitions-sheet";
import { FINANCE_PERIOD_OPTIONS, type FinanceKpi } from "./kpis";
import type { FinanceHome } from "./use-finance-home";

/** The key figures for today, this week or this month. */
export function SummaryBlock({ home }: { home: FinanceHome }) {
  const { access, summary, period, setPeriod } = home;
  const [isDefining, setIsDefining] = useState(false);
  const { kpis } = access;
  // Hides the whole block, switcher included, if the user lacks the dashboard, may see none of its
  // figures, or is refused by the service. Other failures keep the block and replace only the
  // grid, so the user can retry or choose another period.
  if (!access.dashboard || kpis.length === 0 || isForbidden(summary.error)) return null;
  const label = FINANCE_PERIOD_OPTIONS.find(({ value }) => value === period)?.label;
  // The definitions button stays disabled until there is data, since the definitions come with the
  // cards. For the sheet, `flatMap` with an empty array drops a figure that has no card in the
  // response, so the sheet receives no undefined items.
  return (
    <View className="gap-3 px-4">
      <View className="min-h-11 flex-row-reverse items-center justify-between">
        <Text accessibilityRole="header" className="px-1 font-bold text-[15px]">
          {`خلاصهٔ ${label}`}
        </Text>
        <MobileScreenHeaderActionButton
          accessibilityLabel="تعریف شاخص‌ها"
          disabled={!summary.data}
          onPress={() => setIsDefining(true)}
        >
          <Icon as={Info} color="link" />
        </MobileScreenHeaderActionButton>
      </View>
      <PeriodSwitcher value={period} onChange={setPeriod} />
      {hasFailed(summary) ? (
        <FinanceInlineRetry query={summary} message="خلاصهٔ مالی بارگذاری نشد" />
      ) : (
        <KpiGrid kpis={kpis} summary={summary} />
      )}
      <KpiDefinitionsSheet
        isOpen={isDefining}
        onClose={() => setIsDefining(false)}
        items={kpis.flatMap(({ key }) => summary.cardsByKey.get(key) ?? [])}
      />
    </View>
  );
}

type PeriodSwitcherProps = {
  value: FinancePeriod;
  onChange: (period: FinancePeriod) => void;
  style?: StyleProp<ViewStyle>;
};

/**
 * Controlled: it shows `value` and reports a choice through `onChange`, so the selection moves
 * only when the parent passes the new period back.
 */
export function PeriodSwitcher({ value, onChange, style }: PeriodSwitcherProps) {
  return (
    <SegmentedTabs
      options={FINANCE_PERIOD_OPTIONS}
      value={value}
      onChange={onChange}
      accessibilityLabel="بازهٔ زمانی"
      style={style}
    />
  );
}

type KpiGridProps = { kpis: readonly FinanceKpi[]; summary: FinanceHome["summary"] };

function KpiGrid({ kpis, summary }: KpiGridProps) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  // Cuts the figures into rows of two. Five figures give Math.ceil(2.5) = 3 rows: indexes 0–1, 2–3
  // and 4 alone.
  const rows = Array.from({ length: Math.ceil(kpis.length / 2) }, (_, row) =>
    kpis.slice(row * 2, row * 2 + 2),
  );
  // The key of a row is that of its first figure, which exists because the rounding above creates
  // no empty row.
  return (
    // When the user switches periods, the old figures stay visible but faded until the new ones have loaded.
    <View className="gap-3" style={summary.isPlaceholderData && STALE}>
      {rows.map((row) => (
        <View key={row[0].key} className="flex-row-reverse gap-3">
          {row.map(({ key, label, icon, tone, opens, report, hasCount }) => {
            // Stays undefined while loading, and also when the response has no card for this key.
            // The card therefore shows its loading state based on `summary.data`, not on the
            // missing value. A count of 0 becomes undefined, so no zero is passed on.
            const card = summary.cardsByKey.get(key);
            // Takes the first target the user may open, with the report ahead of the general
            // screen. Overdue receivables open the aging report if allowed, otherwise the parties
            // list; if both are closed, `href` is undefined and the card gets no press handler.
            const href = [report, opens].find((one) => one && canOpen(routePathOf(one)));
            return (
              <FinanceStatCard
                key={key}
                label={label}
                icon={icon}
                tone={tone}
                value={card?.value}
                count={hasCount ? card?.count || undefined : undefined}
                loading={!summary.data}
                onPress={href ? () => router.push(href) : undefined}
              />
            );
          })}
        </View>
      ))}
    </View>
  );
}

/**
 * Defined once outside the component, so the style object is the same on each render.
 */
const STALE = { opacity: 0.6 };
