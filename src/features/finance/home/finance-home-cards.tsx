/*
 * Builds the finance part of the home tab from what the user may see. `FinanceHomeCards` works out
 * the allowed tiles, buttons and link, and renders nothing if none are left. It loads the monthly
 * summary once and passes it to `SummaryTiles`, which turns each tile definition into a card with
 * its figure and target screen.
 */
import { useRouter } from "expo-router";
import { Pressable, View } from "react-native";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import { isForbidden } from "@/core/http/reply";
import { useLedgerCurrency } from "@/money/ledger-currency";
import { MoneyScope } from "@/money/money-scope";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { useFinanceDashboard } from "../core/dashboard-api";
import { FINANCE_ROUTES, routePathOf } from "../core/routes";
import { FinanceInlineRetry, hasFailed } from "../kit/inline-retry";
import { HOME_TILES, type HomeTile } from "./home-tiles";
import { QuickRecordButtons, useQuickRecordButtons } from "./quick-record-buttons";
import { SummaryTile, SummaryTileSkeletons } from "./summary-tile";
import { hasFinance, useFinanceAccess } from "./use-finance-access";

/** The finance section of the home tab: key figures, quick record buttons and a link, as the permissions allow. */
export function FinanceHomeCards() {
  const { can, unknown } = usePermissions();
  const { canOpen } = useRouteAccess();
  const access = useFinanceAccess();
  const buttons = useQuickRecordButtons();
  // While permissions are still unknown, the permission test passes, but `canOpen` must agree in
  // either case. The `access` inside the callback belongs to the tile and hides the outer variable
  // of the same name.
  const tiles = HOME_TILES.filter(
    ({ permission, access }) => (unknown || can(permission)) && canOpen(access),
  );
  const ledgerCurrency = useLedgerCurrency();
  // The request is enabled only when at least one tile would show its result.
  const summary = useFinanceDashboard("month", { enabled: tiles.length > 0 });
  // A forbidden summary hides the whole section, including the record buttons and the link. This
  // return and the next one come after all the hooks, because React needs the same hooks to run on
  // each render.
  if (isForbidden(summary.error)) return null;
  const hasLink = canOpen("finance") && hasFinance(access);
  if (tiles.length === 0 && buttons.length === 0 && !hasLink) return null;
  return (
    <View className="gap-3">
      <SectionHeader hasLink={hasLink} />
      {tiles.length > 0 ? (
        <MoneyScope currency={ledgerCurrency}>
          <SummaryTiles tiles={tiles} summary={summary} />
        </MoneyScope>
      ) : null}
      <QuickRecordButtons buttons={buttons} />
    </View>
  );
}

function SectionHeader({ hasLink }: { hasLink: boolean }) {
  const router = useRouter();
  return (
    <View className="flex-row-reverse items-center justify-between px-1">
      <Text accessibilityRole="header" className="font-bold text-[15px]">
        مالی
      </Text>
      {hasLink ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="همهٔ بخش مالی"
          onPress={withImpact(() => router.push(FINANCE_ROUTES.home))}
          className="-mx-2 -my-2.5 min-h-10 min-w-10 items-center justify-center px-2 active:opacity-60"
        >
          <Text className="font-medium text-[13px] text-link">همه</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

type SummaryTilesProps = {
  tiles: readonly HomeTile[];
  summary: ReturnType<typeof useFinanceDashboard>;
};

function SummaryTiles({ tiles, summary }: SummaryTilesProps) {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  // A failed query may still be pending, so it is let through to the retry below. Otherwise there
  // is one skeleton for each tile that will appear.
  if (summary.isPending && !hasFailed(summary)) return <SummaryTileSkeletons count={tiles.length} />;
  // Tests the data and not the error, so figures that are already loaded stay on screen when a
  // later refresh fails.
  if (!summary.data) {
    return <FinanceInlineRetry query={summary} message="خلاصهٔ مالی بارگذاری نشد" />;
  }
  return (
    <View className="flex-row-reverse flex-wrap justify-between gap-y-3">
      {tiles.map(({ key, label, icon, toneOf, metaOf, opens, report }) => {
        // A key without a card gives an undefined `value` and `count`. The tile is still drawn:
        // `metaOf` gets 0 as the count, and the tone is "plain" unless `toneOf` returns one. On
        // press, the tile opens its `report` if there is one and the user may open it, and `opens`
        // otherwise.
        const { value, count } = summary.cardsByKey.get(key) ?? {};
        return (
          <SummaryTile
            key={key}
            label={label}
            icon={icon}
            value={value}
            tone={toneOf?.(value) ?? "plain"}
            meta={metaOf(value, count ?? 0)}
            onPress={() => router.push(report && canOpen(routePathOf(report)) ? report : opens)}
          />
        );
      })}
    </View>
  );
}
