/*
 * Draws the head of an account's ledger: where the account sits in the chart, its closing balance,
 * and the opening balance and movements of the period. The figures come with the ledger and the
 * tags and parents with the chart, so either can be there first and each part copes with missing
 * data. Signed balances are split in two: `sizeOf` gives the amount, and `balanceSideLabel` puts
 * the side into words.
 */
import { View } from "react-native";
import type { ChartAccountReply, GlLedgerPage } from "@/domain/accounting/ledger-records";
import { type FinanceMoneyValue, isMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FinanceHero } from "../../kit/hero";
import { persianJalaliText } from "../books-period";
import { accountLevelLabel, accountNatureLabel, balanceSideLabel } from "../chart/account-labels";
import { AccountingTagChip } from "../chips";

type LedgerHeadProps = {
  account: GlLedgerPage["account"];
  totals?: GlLedgerPage["totals"];
  meta?: GlLedgerPage["meta"];
  /** The account's details and parents in the chart of accounts; undefined until loaded. */
  chart?: ChartAccountReply;
};

/** The account's place in the chart, and its balances and totals for the period. */
export function LedgerHead({ account, totals, meta, chart }: LedgerHeadProps) {
  // The chart's code is preferred, and the ledger's fills in until the chart is loaded. The code
  // ends the path: parents "A" and "B" with code 1101 read as A, B, then the code. Missing parts
  // are filtered out, so no separator is left hanging.
  const code = chart?.account.code ?? account?.code;
  const path = [
    ...(chart?.parents.map(({ name }) => name) ?? []),
    code && `کد ${toPersianNumber(code)}`,
  ].filter(Boolean);
  // Undefined without `meta`; the caption then filters it out and shows only the side of the
  // balance.
  const period = meta && `${persianJalaliText(meta.fromJalali)} تا ${persianJalaliText(meta.toJalali)}`;
  // An opening balance of 0 gets no side, since it is neither debit nor credit. One of -500 is
  // shown as 500, with its side in words beside it.
  const opening = totals?.openingBalance;
  return (
    <View className="gap-3 py-4">
      <View className="gap-2 px-5">
        <Text className="text-[12px] text-muted-foreground">{path.join(" › ")}</Text>
        {chart ? <AccountTags account={chart.account} /> : null}
      </View>
      <FinanceHero
        label="مانده پایان دوره"
        value={sizeOf(totals?.closingBalance)}
        caption={[balanceSideLabel(totals?.closingBalance), period].filter(Boolean).join(" · ")}
      >
        <View className="mt-2 flex-row-reverse flex-wrap gap-x-5 gap-y-2 border-separator border-t pt-3">
          <Stat
            label="ماندهٔ اول دوره"
            value={opening}
            side={parseMoney(opening) === 0 ? undefined : balanceSideLabel(opening)}
          />
          <Stat label="گردش بدهکار" value={totals?.debit} />
          <Stat label="گردش بستانکار" value={totals?.credit} />
        </View>
      </FinanceHero>
    </View>
  );
}

/**
 * Only an inactive account gets a tag for its state; an active one is the normal case and goes
 * unmarked.
 */
function AccountTags({ account: { level, nature, isActive } }: Pick<ChartAccountReply, "account">) {
  return (
    <View className="flex-row-reverse flex-wrap gap-1.5">
      <AccountingTagChip label={accountLevelLabel(level)} />
      <AccountingTagChip label={`ماهیت ${accountNatureLabel(nature)}`} />
      {isActive ? null : <AccountingTagChip label="غیرفعال" />}
    </View>
  );
}

/**
 * The amount is shown without its sign, so a caller whose value may be negative has to pass
 * `side`, or the direction is lost. The two movement totals pass none, because their labels
 * already name the side. A missing value is not turned into 0.
 */
function Stat({ label, value, side }: { label: string; value: FinanceMoneyValue; side?: string }) {
  return (
    <View className="items-end">
      <Text numberOfLines={1} className="text-[11px] text-muted-foreground">
        {label}
      </Text>
      <Amount value={sizeOf(value)} label={side} tone="plain" size="sm" align="left" compact />
    </View>
  );
}

/** Removes the sign, since labels say "debit" or "credit". A missing amount stays missing, and is shown as "—". */
const sizeOf = (value: FinanceMoneyValue) => (isMoneyValue(value) ? Math.abs(parseMoney(value)) : undefined);
