import Banknote from "lucide-react-native/icons/banknote";
import Bitcoin from "lucide-react-native/icons/bitcoin";
import CodeXml from "lucide-react-native/icons/code-xml";
import { View } from "react-native";
import { Text } from "@/ui/text";
import { CardNote, RecordCard } from "../record-card";
import type { Currency } from "./api";
import { currencyTypeWord } from "./currency-types";

export function CurrencyCard({ currency, onPress }: { currency: Currency; onPress: () => void }) {
  const { symbol, name, code, type } = currency;
  return (
    <RecordCard
      tile={
        <View className="size-[60px] items-center justify-center rounded-xl bg-accent-soft p-1">
          <Text
            numberOfLines={1}
            adjustsFontSizeToFit
            className="font-bold text-center text-accent"
            style={{ fontSize: symbol.length > 3 ? 14 : 22 }}
          >
            {symbol}
          </Text>
        </View>
      }
      title={name}
      onPress={onPress}
    >
      <View className="flex-row-reverse gap-3">
        <CardNote icon={CodeXml} text={code} />
        <CardNote icon={type === "CRYPTO" ? Bitcoin : Banknote} text={currencyTypeWord(type) ?? type} />
      </View>
    </RecordCard>
  );
}
