/*
 * Shows the currencies as a searchable list in which pressing a card opens that currency's own
 * route. The query, the texts to search and the row drawing are handed to `SearchedList`, which is
 * shared with other code.
 */
import { useRouter } from "expo-router";
import Banknote from "lucide-react-native/icons/banknote";
import { type Currency, currencyKeys, useCurrencies } from "@/records/currencies";
import { SearchedList } from "../searched-list";
import { CurrencyCard } from "./currency-card";
import { currencyTypeWord } from "./currency-types";

export function CurrencyList({ searchQuery = "" }: { searchQuery?: string }) {
  const router = useRouter();
  return (
    <SearchedList
      query={useCurrencies()}
      listsKey={currencyKeys.lists()}
      loadingText="در حال بارگذاری ارزها..."
      failedTitle="خطا در بارگذاری ارزها"
      empty={{ icon: Banknote, title: "ارزی یافت نشد", message: "برای شروع یک ارز جدید اضافه کنید" }}
      searchQuery={searchQuery}
      textsOf={textsOf}
      renderRow={(currency) => (
        <CurrencyCard currency={currency} onPress={() => router.push(`/currency/${currency.id}`)} />
      )}
    />
  );
}

/**
 * Searching covers the translated type word, so "رمزارز" can match crypto currencies. For
 * "COMMODITY" the last entry is undefined.
 */
const textsOf = ({ name, code, symbol, type }: Currency) => [name, code, symbol, currencyTypeWord(type)];
