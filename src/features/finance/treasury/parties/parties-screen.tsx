/*
 * Lists the parties who owe the shop or whom the shop owes, with a switch between the two views
 * and a search by name or number. The screen holds the view and the typed text, and hands both to
 * the list below it. The list waits for typing to pause before it queries, then shows the rows
 * under a sum of what is loaded. Pressing a row opens that party's page.
 */
import { type Href, useLocalSearchParams, useRouter } from "expo-router";
import HandCoins from "lucide-react-native/icons/hand-coins";
import Search from "lucide-react-native/icons/search";
import Users from "lucide-react-native/icons/users";
import { useCallback, useState } from "react";
import { View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { sumOf } from "@/domain/money/reckon";
import { useRefresh } from "@/ui/list/use-refresh";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import type { PartyView } from "../../core/requests/parties";
import { FINANCE_ROUTES } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinancePagedList } from "../../kit/paged-list";
import { SegmentedTabs } from "../../kit/segmented-tabs";
import { FinanceEmpty } from "../../kit/state-panels";
import { usePartyBalances } from "../../party-api";
import { ListSummary } from "../list-summary";
import { amountOwed, PartyBalanceRow, SIDE } from "./party-balance-row";

const VIEWS: readonly { value: PartyView; label: string }[] = [
  { value: "debtors", label: "بدهکاران" },
  { value: "creditors", label: "بستانکاران" },
];

export function PartiesScreen() {
  // The parameter is an array when the address repeats it. An array or an unknown value falls back
  // to the debtors, and the parameter sets only the initial view.
  const asked = useLocalSearchParams<{ view?: string | string[] }>().view;
  const [view, setView] = useState<PartyView>(asked === "creditors" ? asked : "debtors");
  // Kept here and not in `PartyList`, so the search text survives the remount when the view
  // changes.
  const [text, setText] = useState("");
  const [isSearching, setIsSearching] = useState(false);
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader
        title="طلب و بدهی"
        icon={HandCoins}
        search={{
          open: isSearching,
          onOpenChange: setIsSearching,
          query: text,
          onChange: setText,
          placeholder: "جستجوی نام یا شماره",
        }}
      />
      <View className="px-4 pt-3">
        <SegmentedTabs options={VIEWS} value={view} onChange={setView} accessibilityLabel="نوع حساب" />
      </View>
      {/* The key remounts the list: otherwise the previous view's rows would stay visible while the next ones load. */}
      <PartyList key={view} view={view} typed={text.trim()} />
    </View>
  );
}

function PartyList({ view, typed }: { view: PartyView; typed: string }) {
  const router = useRouter();
  // `typed` changes with each keystroke while `searched` follows after the delay, so the two
  // differ while a search is still to be sent.
  const searched = useDebouncedValue(typed, SEARCH_DELAY_MS);
  const list = usePartyBalances(view, searched);
  const refresh = useRefresh(list);
  // Kept stable between renders because `PartyBalanceRow` is memoized; a new function on each
  // render would make every row render again.
  const open = useCallback((id: string) => router.push(FINANCE_ROUTES.party(id) as Href), [router]);
  const { parties, total } = list;
  // While pages are missing, the sum covers just the loaded rows, so the label and the caption say
  // so. With 30 of 45 parties loaded the caption reads "۳۰ نفر از ۴۵ نفر", and with all loaded "۴۵
  // نفر".
  const isPart = parties.length < total;
  // During a search or a background refetch, an empty list shows its loading state instead of "nothing found".
  const isSettling = !refresh.isRefreshing && (list.isFetching || typed !== searched);
  return (
    <FinancePagedList
      query={{ ...list, isPending: list.isPending || isSettling }}
      rows={parties}
      keyOf={({ id }) => id}
      renderRow={(party, separator) => (
        <PartyBalanceRow party={party} view={view} onPress={open} separator={separator} />
      )}
      refresh={refresh}
      header={
        parties.length > 0 ? (
          <ListSummary
            label={isPart ? "جمع ردیف‌های بارشده" : searched ? "جمع نتایج" : SIDE[view].total}
            caption={toPersianNumber(`${isPart ? `${parties.length} نفر از ` : ""}${total} نفر`)}
            amount={sumOf(parties.map((party) => amountOwed(party, view)))}
            tone={SIDE[view].tone}
            amountLabel={SIDE[view].label}
          />
        ) : null
      }
      loading={<FinanceLoading rows={7} />}
      empty={<NoParties view={view} searched={searched} />}
    />
  );
}

/**
 * An empty result of a search needs other words than an empty view: `notFound` points to the other
 * view, where the name may be.
 */
function NoParties({ view, searched }: { view: PartyView; searched: string }) {
  const { icon, title, description, notFound } = EMPTY[view];
  return searched ? (
    <FinanceEmpty icon={Search} title={`نتیجه‌ای برای «${searched}» پیدا نشد`} description={notFound} />
  ) : (
    <FinanceEmpty icon={icon} title={title} description={description} />
  );
}

const SEARCH_DELAY_MS = 300;

/**
 * Has one entry for each `PartyView`, since `NoParties` looks up the current view without a
 * fallback.
 */
const EMPTY = {
  debtors: {
    icon: HandCoins,
    title: "کسی به شما بدهکار نیست",
    description: "فروش نسیه و فاکتورهای پرداخت‌نشدهٔ مشتریان اینجا جمع می‌شود.",
    notFound: "بین کسانی که به شما بدهکارند چنین نامی نیست. بخش بستانکاران را هم ببینید.",
  },
  creditors: {
    icon: Users,
    title: "به کسی بدهکار نیستید",
    description: "خریدهای نسیه و فاکتورهای پرداخت‌نشدهٔ تأمین‌کنندگان اینجا جمع می‌شود.",
    notFound: "بین کسانی که از شما طلب دارند چنین نامی نیست. بخش بدهکاران را هم ببینید.",
  },
};
