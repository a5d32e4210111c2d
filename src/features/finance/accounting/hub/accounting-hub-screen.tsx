/*
 * Shows the entry screen of accounting: a menu of the books, a card for the current fiscal year
 * and a note about the web panel. The fiscal year query is the one request made here, and its
 * result feeds the card, the pull to refresh and the access check. If the server forbids that
 * request, the no-access panel replaces the menu, the card and the note.
 */
import { useRouter } from "expo-router";
import Calculator from "lucide-react-native/icons/calculator";
import FileText from "lucide-react-native/icons/file-text";
import Layers from "lucide-react-native/icons/layers";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRouteAccess } from "@/core/access/permission-checks";
import { isForbidden } from "@/core/http/reply";
import { useRefresh } from "@/ui/list/use-refresh";
import { FINANCE_ROUTES, routePathOf } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceMenuRow, FinanceMenuSection } from "../../kit/menu";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { FinanceSection } from "../../kit/section";
import { FinanceNoAccess } from "../../kit/state-panels";
import { useCurrentFiscalYear } from "../fiscal-years";
import { FiscalYearCard } from "./fiscal-year-card";
import { WebPanelNote } from "./web-panel-note";

/**
 * The accounting menu and the current fiscal year. Accounting is read-only in the app. Manual entries, for example, are
 * made in the web panel.
 */
export function AccountingHubScreen() {
  // Only a forbidden reply takes over the screen. Other errors go to the card as `failed`, so the
  // menu stays usable when the years can't be loaded. The hook turns retries off, so either
  // outcome shows after the first failed request.
  const years = useCurrentFiscalYear();
  // Pulling down reloads the fiscal years. The menu loads no data of its own.
  const { isRefreshing, refresh } = useRefresh(years);
  // Added to the bottom padding so that the last card can scroll clear of the system's home
  // indicator or navigation bar.
  const { bottom } = useSafeAreaInsets();
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="حسابداری" icon={Calculator} />
      {isForbidden(years.error) ? (
        <View className="flex-1 justify-center">
          <FinanceNoAccess message={years.error.message} />
        </View>
      ) : (
        <ScrollView
          showsVerticalScrollIndicator={false}
          contentContainerStyle={{ gap: 20, paddingTop: 16, paddingBottom: bottom + 24 }}
          refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
        >
          <BooksMenu />
          <FinanceSection title="سال مالی">
            <FiscalYearCard year={years.fiscalYear} loading={years.isPending} failed={years.error !== null} />
          </FinanceSection>
          <WebPanelNote />
        </ScrollView>
      )}
    </View>
  );
}

/**
 * The rows for the journal and the chart are shown without a check of their own. The trial balance
 * row depends on the user's access to its route.
 */
function BooksMenu() {
  const router = useRouter();
  // Hiding the row spares the user a tap on a screen they can't open.
  const { canOpen } = useRouteAccess();
  return (
    <FinanceMenuSection title="دفاتر و گزارش‌ها">
      <FinanceMenuRow
        icon={FileText}
        title="اسناد حسابداری"
        hint="دفتر روزنامه با توضیح هر سند"
        onPress={() => router.push(FINANCE_ROUTES.journal)}
      />
      <FinanceMenuRow
        icon={Layers}
        title="سرفصل حساب‌ها"
        hint="درخت حساب‌ها و گردش هر حساب"
        onPress={() => router.push(FINANCE_ROUTES.chart)}
      />
      {canOpen(routePathOf(FINANCE_ROUTES.trialBalance)) ? (
        <FinanceMenuRow
          icon={Calculator}
          title="تراز آزمایشی"
          hint="گردش و مانده بدهکار و بستانکار حساب‌ها"
          onPress={() => router.push(FINANCE_ROUTES.trialBalance)}
        />
      ) : null}
    </FinanceMenuSection>
  );
}
