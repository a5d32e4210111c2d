import { useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import Landmark from "lucide-react-native/icons/landmark";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRouteAccess } from "@/core/access/permission-checks";
import type { MoneyAccount } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES, recordTransferHref, routePathOf } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceHero } from "../../kit/hero";
import { FinanceQueryState } from "../../kit/query-state";
import { QuickActionButton } from "../../kit/quick-action-button";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { FinanceEmpty } from "../../kit/state-panels";
import { AccountRow, ClearingRow } from "./account-rows";
import { useMoneyAccounts } from "./api";

const SECTIONS = [
  { title: "صندوق", type: "CASHBOX" },
  { title: "بانک", type: "BANK" },
  { title: "تنخواه", type: "PETTY_CASH" },
] as const;

export function AccountsScreen() {
  const query = useMoneyAccounts();
  const { isRefreshing, refresh } = useRefresh(query);
  const { bottom } = useSafeAreaInsets();
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="صندوق و بانک" icon={Landmark} />
      <ScrollView
        contentContainerStyle={{ gap: 16, paddingTop: 16, paddingBottom: bottom + 24 }}
        refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      >
        <FinanceQueryState
          query={query}
          hasData={query.accounts.length > 0}
          loading={<FinanceLoading variant="hero" />}
          empty={
            <FinanceEmpty
              icon={Landmark}
              title="هنوز صندوق یا حساب بانکی ندارید"
              description="صندوق و حساب‌های بانکی را در پنل مدیریت وب تعریف کنید تا موجودی و گردش آن‌ها اینجا دیده شود."
            />
          }
        >
          <Accounts {...query} />
        </FinanceQueryState>
      </ScrollView>
    </View>
  );
}

type AccountsProps = Pick<
  ReturnType<typeof useMoneyAccounts>,
  "cashAndBank" | "clearing" | "cashAndBankTotal"
>;

function Accounts({ cashAndBank, clearing, cashAndBankTotal }: AccountsProps) {
  const router = useRouter();
  const open = (account: MoneyAccount) => router.push(FINANCE_ROUTES.account(account.id));
  const count = cashAndBank.length;
  const { canOpen } = useRouteAccess();
  return (
    <>
      <FinanceHero
        label="موجودی نقد و بانک"
        value={cashAndBankTotal}
        caption={count > 0 ? `جمع ${toPersianNumber(count)} حساب صندوق، بانک و تنخواه` : undefined}
      />
      {count > 1 && canOpen(routePathOf(FINANCE_ROUTES.recordTransfer)) ? (
        <View className="flex-row-reverse px-4">
          <QuickActionButton
            icon={ArrowLeftRight}
            label="انتقال بین حساب‌ها"
            onPress={() => router.push(recordTransferHref())}
            compact
          />
        </View>
      ) : null}
      {SECTIONS.map(({ title, type }) => (
        <AccountSection
          key={type}
          title={title}
          accounts={cashAndBank.filter((account) => account.type === type)}
          onOpen={open}
        />
      ))}
      {clearing.length > 0 ? (
        <FinanceSection title="حساب‌های واسط" subtitle="در راه، هنوز به بانک نرسیده">
          <FinanceCardGroup>
            {clearing.map((account, index) => (
              <ClearingRow
                key={account.id}
                account={account}
                onOpen={open}
                separator={index < clearing.length - 1}
              />
            ))}
          </FinanceCardGroup>
          <Text className="px-5 text-[12px] text-muted-foreground">
            مبلغ حساب‌های واسط در موجودی نقد و بانک حساب نمی‌شود.
          </Text>
        </FinanceSection>
      ) : null}
    </>
  );
}

type AccountSectionProps = {
  title: string;
  accounts: readonly MoneyAccount[];
  onOpen: (account: MoneyAccount) => void;
};

function AccountSection({ title, accounts, onOpen }: AccountSectionProps) {
  const count = accounts.length;
  if (count === 0) return null;
  return (
    <FinanceSection title={title} subtitle={count > 1 ? `${toPersianNumber(count)} حساب` : undefined}>
      <FinanceCardGroup>
        {accounts.map((account, index) => (
          <AccountRow key={account.id} account={account} onOpen={onOpen} separator={index < count - 1} />
        ))}
      </FinanceCardGroup>
    </FinanceSection>
  );
}
