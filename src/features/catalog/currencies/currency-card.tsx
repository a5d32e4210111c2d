/*
 * Draws one currency as a pressable card, with its symbol on the tile and its code and type as
 * notes below the name.
 */
import Banknote from "lucide-react-native/icons/banknote";
import Bitcoin from "lucide-react-native/icons/bitcoin";
import CodeXml from "lucide-react-native/icons/code-xml";
import { View } from "react-native";
import type { Currency } from "@/records/currencies";
import { CardNote, RecordCard } from "@/ui/list/record-card";
import { currencyTypeWord } from "./currency-types";
import { SymbolTile } from "./symbol-tile";

export function CurrencyCard({ currency, onPress }: { currency: Currency; onPress: () => void }) {
  // A "COMMODITY" currency has no word in `currencyTypeWord`, so its note shows the raw type,
  // beside the banknote icon that everything except "CRYPTO" gets.
  const { symbol, name, code, type } = currency;
  return (
    <RecordCard tile={<SymbolTile symbol={symbol} />} title={name} onPress={onPress}>
      <View className="flex-row-reverse gap-3">
        <CardNote icon={CodeXml} text={code} />
        <CardNote icon={type === "CRYPTO" ? Bitcoin : Banknote} text={currencyTypeWord(type) ?? type} />
      </View>
    </RecordCard>
  );
}
