/*
 * Shows the search field and the filter chips above the list of open balances. The filters are
 * controlled: `view` holds the current choice, and each control reports only the field it changes
 * through `onChange`, so the parent has to merge that into the rest. The totals of the loaded list
 * supply the numbers on the chips, and a link leads to the deposit receipts.
 */
import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { customerDisplayName } from "@/domain/orders/deposit";
import { OPEN_BALANCE_KINDS, OPEN_BALANCE_LABELS, type OpenBalanceKind } from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import { useCustomer } from "@/records/customers/api";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { SearchField } from "@/ui/form/search-field";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { FilterRow } from "@/ui/list/filter-bar";
import { Text } from "@/ui/text";
import type { OpenBalanceList } from "./api";

export type BalanceView = {
  kind: OpenBalanceKind | "ALL";
  overdueOnly: boolean;
  customerId?: number;
  search: string;
};

type OpenBalanceFiltersProps = {
  view: BalanceView;
  /**
   * Clearing the customer sends the key with the value `undefined`. The merge must let that
   * overwrite the old id, not skip it as absent.
   */
  onChange: (change: Partial<BalanceView>) => void;
  totals?: OpenBalanceList["totals"];
  showsInstallments: boolean;
};

export function OpenBalanceFilters({ view, onChange, totals, showsInstallments }: OpenBalanceFiltersProps) {
  const kinds = OPEN_BALANCE_KINDS.filter((kind) => kind !== "INSTALLMENT" || showsInstallments);
  // Before the totals arrive every count is 0, and the chips show plain labels.
  const countOf = (kind: OpenBalanceKind) => totals?.byKind[kind].count ?? 0;
  // Adds up only the kinds on offer. With 4 deposit orders, 3 credit invoices and 5 hidden
  // installments, the chip says 7, whereas `totals.count` could include the hidden ones.
  const all = kinds.reduce((sum, kind) => sum + countOf(kind), 0);
  // While the filter is on, the 0 makes the chip show its label without a number.
  const overdue = view.overdueOnly ? 0 : (totals?.overdueCount ?? 0);
  return (
    <View className="border-border border-b">
      <View className="px-4 pt-3">
        <SearchField
          value={view.search}
          onChangeText={(search) => onChange({ search })}
          placeholder="جست‌وجوی نام، موبایل یا شماره"
          accessibilityLabel={`جست‌وجو در ${OPEN_BALANCE_LABELS.title}`}
        />
      </View>
      <FilterRow>
        <ChoiceChip
          label={withCount("همه", all)}
          selected={view.kind === "ALL"}
          onPress={() => onChange({ kind: "ALL" })}
        />
        {kinds.map((kind) => (
          <ChoiceChip
            key={kind}
            label={withCount(OPEN_BALANCE_LABELS.kinds[kind], countOf(kind))}
            selected={view.kind === kind}
            onPress={() => onChange({ kind })}
          />
        ))}
      </FilterRow>
      <View className="flex-row-reverse flex-wrap gap-2 px-4 pt-1">
        <ChoiceChip
          label={withCount(OPEN_BALANCE_LABELS.overdue, overdue)}
          accessibilityLabel={`فقط ${OPEN_BALANCE_LABELS.overdue}`}
          selected={view.overdueOnly}
          onPress={() => onChange({ overdueOnly: !view.overdueOnly })}
        />
        {view.customerId ? (
          <CustomerChip id={view.customerId} onClear={() => onChange({ customerId: undefined })} />
        ) : null}
      </View>
      <ReceiptsLink />
    </View>
  );
}

/**
 * Omits a count of 0, so "none" and "not loaded yet" look the same.
 */
const withCount = (label: string, count: number) => (count > 0 ? `${label} (${faNumber(count)})` : label);

/**
 * A component of its own, because a hook cannot be called conditionally: this way the customer is
 * requested only while the filter is set. The chip is permanently selected, and a press removes
 * it.
 */
function CustomerChip({ id, onClear }: { id: number; onClear: () => void }) {
  const { data: customer } = useCustomer(id);
  return (
    <ChoiceChip
      label={`مشتری: ${customerDisplayName(customer)}`}
      accessibilityLabel="برداشتن فیلتر مشتری"
      selected
      onPress={onClear}
    />
  );
}

/**
 * `push` keeps the list in the history, so going back returns to it.
 */
function ReceiptsLink() {
  const router = useRouter();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={withImpact(() => router.push("/orders/deposits?tab=receipts"))}
      className="min-h-11 flex-row-reverse items-center gap-1 self-end px-4 active:opacity-70"
    >
      <Text className="font-medium text-[12px] text-link">رسیدهای بیعانه و اعتبار مشتری</Text>
      <Icon as={ChevronLeft} size={ICON_SIZE.xs} color="link" />
    </Pressable>
  );
}
