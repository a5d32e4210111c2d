/*
 * Presents a searchable sheet from which one party is picked. The outer component supplies the
 * frame and its default title, and the frame hands a `pick` callback to `Parties`. There the typed
 * text is trimmed and debounced before it reaches `usePartySearch`, whose result provides the
 * rows, the loading state and the paging of the list.
 */
import User from "lucide-react-native/icons/user";
import Users from "lucide-react-native/icons/users";
import { useState } from "react";
import { View } from "react-native";
import { parseMoney, partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import { SheetSearch } from "@/ui/sheet/sheet-search";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import type { Party } from "./core/requests/parties";
import { PickerFrame, PickerList, PickerRow, type PickerSheetProps } from "./kit/picker";
import { FinanceEmpty } from "./kit/state-panels";
import { usePartySearch } from "./party-api";

/**
 * Used in both empty states: alone when nothing was searched, and after the advice to shorten the
 * text when a search found nobody.
 */
const WHO_IS_LISTED = "مشتری‌ها و تأمین‌کننده‌ها پس از اولین فروش یا خرید اینجا می‌آیند.";

/** Lets the user pick anyone who has an account with the shop, such as a customer or supplier. */
export function PartyPickerSheet(props: PickerSheetProps<Party>) {
  const { title = "انتخاب طرف حساب", selectedId, ...sheet } = props;
  return (
    <PickerFrame {...sheet} title={title}>
      {(pick) => <Parties selectedId={selectedId} onSelect={pick} />}
    </PickerFrame>
  );
}

function Parties({ selectedId, onSelect }: Pick<PickerSheetProps<Party>, "selectedId" | "onSelect">) {
  const [text, setText] = useState("");
  // Trimmed before the debounce, so a trailing space starts no new search and `typed` can be
  // compared with `searched`. While the two differ, the list is marked as loading, because the
  // results still belong to the earlier text.
  const typed = text.trim();
  const searched = useDebouncedValue(typed);
  const search = usePartySearch(searched);
  return (
    <View className="flex-1">
      <SheetSearch
        value={text}
        onChange={setText}
        placeholder="جستجوی نام یا موبایل"
        accessibilityLabel="جستجوی طرف حساب"
      />
      <PickerList
        query={search}
        rows={search.parties}
        keyOf={({ id }) => id}
        renderRow={(party, separator) => {
          // Undefined when the party comes without balances. A net of zero is passed on as no
          // amount, so settled parties show no figure.
          const net = party.balances?.net;
          return (
            <PickerRow
              title={party.displayName}
              subtitle={party.mobile}
              leadingIcon={User}
              amount={parseMoney(net) === 0 ? undefined : net}
              amountTone={partyBalanceTone(net)}
              amountLabel={partyBalanceLabel(net)}
              isSelected={party.id === selectedId}
              separator={separator}
              onPress={() => onSelect(party)}
            />
          );
        }}
        isLoading={search.isFetching || typed !== searched}
        empty={
          searched ? (
            <FinanceEmpty
              icon={Users}
              title="کسی با این نام پیدا نشد"
              description={`نام یا شماره موبایل را کوتاه‌تر بنویسید. ${WHO_IS_LISTED}`}
            />
          ) : (
            <FinanceEmpty icon={Users} title="هنوز طرف حسابی ثبت نشده است" description={WHO_IS_LISTED} />
          )
        }
        paging={search}
      />
    </View>
  );
}
