/*
 * Shows the units that match the search text as cards, each of which opens its unit. The query and
 * the texts for loading, failure and an empty list go to `SearchedList`, which does the filtering.
 */
import { useRouter } from "expo-router";
import ArrowLeftRight from "lucide-react-native/icons/arrow-left-right";
import { type Unit, unitKeys, useUnits } from "@/records/units";
import { SearchedList } from "../searched-list";
import { UnitCard } from "./unit-card";
import { unitTypeWord } from "./unit-type-words";

export function UnitList({ searchQuery = "" }: { searchQuery?: string }) {
  const router = useRouter();
  return (
    <SearchedList
      query={useUnits()}
      listsKey={unitKeys.lists()}
      loadingText="در حال بارگذاری واحدها..."
      failedTitle="خطا در بارگذاری واحدها"
      empty={{ icon: ArrowLeftRight, title: "واحدی یافت نشد", message: "برای شروع یک واحد جدید اضافه کنید" }}
      searchQuery={searchQuery}
      textsOf={textsOf}
      renderRow={(unit) => <UnitCard unit={unit} onPress={() => router.push(`/unit/${unit.id}`)} />}
    />
  );
}

/**
 * Includes the type's word as shown on the card, so "وزن" can match a unit of type "WEIGHT".
 */
const textsOf = ({ typeLabel, baseUnitLabel, type }: Unit) => [typeLabel, baseUnitLabel, unitTypeWord(type)];
