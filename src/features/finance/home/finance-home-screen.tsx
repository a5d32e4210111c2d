/*
 * Puts together the finance start page from one `useFinanceHome` result, which is shared by the
 * sections below. Without access, only the header and a notice appear. Otherwise the sections
 * follow in a scroll view, some of them only if `access` allows, and pulling down refreshes
 * through `home.refresh`. `Header` also owns the quick record sheet.
 */
import Plus from "lucide-react-native/icons/plus";
import Wallet from "lucide-react-native/icons/wallet";
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isForbidden } from "@/core/http/reply";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { FinanceBackHeader } from "../kit/back-header";
import { FinanceRefreshControl } from "../kit/refresh-control";
import { FinanceNoAccess } from "../kit/state-panels";
import { BalanceBlock } from "./balance-block";
import { DueChequesSection } from "./due-cheques-section";
import { FinanceMenu } from "./finance-menu";
import { QuickActionsSheet } from "./quick-actions-sheet";
import { RecentActivitySection } from "./recent-activity-section";
import { RecordTiles } from "./record-tiles";
import { SummaryBlock } from "./summary-block";
import { useFinanceHome } from "./use-finance-home";

/** The start page of finance: balances, key figures, due cheques, recent activity and links to finance screens. */
export function FinanceHomeScreen() {
  const home = useFinanceHome();
  const bottomInset = useSafeAreaInsets().bottom;
  const { access, summary } = home;
  // Returns before any section is built. The header here gets no `canRecord`, so it offers no
  // quick record button. The server's own message is passed on only if the summary was refused as
  // forbidden; for other causes `FinanceNoAccess` gets undefined.
  if (home.hasNoAccess) {
    return (
      <View className="flex-1 bg-background">
        <Header />
        <FinanceNoAccess message={isForbidden(summary.error) ? summary.error.message : undefined} />
      </View>
    );
  }
  // One allowed kind of record is enough to show the plus button. A user who may record only
  // expenses still gets it.
  const { recordVoucher, recordExpense, recordPurchase, recordTransfer } = access.routes;
  return (
    <View className="flex-1 bg-background">
      <Header canRecord={recordVoucher || recordExpense || recordPurchase || recordTransfer} />
      <ScrollView
        refreshControl={<FinanceRefreshControl refreshing={home.isRefreshing} onRefresh={home.refresh} />}
        contentContainerStyle={{ gap: 24, paddingTop: 16, paddingBottom: bottomInset + 24 }}
      >
        {access.treasury ? <BalanceBlock money={home.money} /> : null}
        <SummaryBlock home={home} />
        <RecordTiles routes={access.routes} />
        <FinanceMenu home={home} />
        {access.cheques ? <DueChequesSection due={home.cheques} /> : null}
        {access.activity ? <RecentActivitySection activity={home.activity} /> : null}
      </ScrollView>
    </View>
  );
}

/**
 * `isOpen` lives here and not in the screen, so opening or closing the sheet renders the header
 * again but not the sections in the scroll view. The button and the sheet depend on the same
 * `canRecord`, so neither is drawn without the other.
 */
function Header({ canRecord = false }: { canRecord?: boolean }) {
  const { colors } = useTheme();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <FinanceBackHeader
        title="مالی"
        icon={Wallet}
        fallbackHref="/(tabs)/dashboard"
        actions={
          canRecord ? (
            <MobileScreenHeaderActionButton
              accessibilityLabel="ثبت سریع"
              hitSlop={2}
              onPress={() => setIsOpen(true)}
              style={{ borderRadius: 12, backgroundColor: colors.accentSoft }}
            >
              <Icon as={Plus} color="accentSoftForeground" />
            </MobileScreenHeaderActionButton>
          ) : null
        }
      />
      {canRecord ? <QuickActionsSheet isOpen={isOpen} onClose={() => setIsOpen(false)} /> : null}
    </>
  );
}
