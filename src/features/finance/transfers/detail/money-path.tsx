/*
 * Shows the two ends of a transfer as a pair of pressable rows with an arrow between them, source
 * first. `MoneyPath` owns the navigation and gives each row its own press handler, so the row
 * itself knows nothing about routes. Pressing a row opens that account's page.
 */
import { useRouter } from "expo-router";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import type { TreasuryTransfer } from "@/domain/accounting/document-records";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../core/routes";
import { accountIcon } from "../../kit/account-icon";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";

type MoneyPathProps = { transfer: Pick<TreasuryTransfer, "fromAccount" | "toAccount"> };

/** The accounts that the money was transferred from and to. */
export function MoneyPath({ transfer: { fromAccount, toAccount } }: MoneyPathProps) {
  const router = useRouter();
  // The id is optional, so a press on an account without one does nothing instead of opening a
  // route with no account.
  const open = (accountId?: string) => {
    if (accountId) router.push(FINANCE_ROUTES.account(accountId));
  };
  // The arrow's column has the width of the icon box in `AccountStep` (`w-10` and `size-10`) and
  // the same gap and side padding, so the arrow stands in line with the account icons. Change
  // these sizes together.
  return (
    <FinanceSection title="مسیر پول">
      <FinanceCardGroup>
        <AccountStep caption="از" account={fromAccount} onPress={() => open(fromAccount.id)} />
        <View className="flex-row-reverse items-center gap-3 px-3">
          <View className="w-10 items-center">
            <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
          </View>
          <View className="h-px flex-1 bg-separator" />
        </View>
        <AccountStep caption="به" account={toAccount} onPress={() => open(toAccount.id)} />
      </FinanceCardGroup>
    </FinanceSection>
  );
}

type AccountStepProps = { caption: string; account: TreasuryTransfer["fromAccount"]; onPress: () => void };

/**
 * The label joins the caption, name and type, so a screen reader announces the row as one link.
 * Name and type are cut to one line each, and `min-w-0` lets their column shrink so that a long
 * name does not push out the chevron.
 */
function AccountStep({ caption, account: { name, type, typeLabel }, onPress }: AccountStepProps) {
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={`${caption} ${name}، ${typeLabel}`}
      onPress={onPress}
      className="min-h-[60px] flex-row-reverse items-center gap-3 px-3 py-2.5 active:opacity-60"
    >
      <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={accountIcon(type)} color="mutedForeground" />
      </View>
      <Text className="w-4 text-[12px] text-muted-foreground">{caption}</Text>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {name}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {typeLabel}
        </Text>
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}
