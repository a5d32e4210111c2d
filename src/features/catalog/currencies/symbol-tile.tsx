/*
 * Draws a currency's symbol on a square tile, or a banknote icon while the symbol is empty, as in
 * a new form. Up to three characters get the large font: "$" is drawn at 22px, the five letters of
 * "تومان" at 14px.
 */
import Banknote from "lucide-react-native/icons/banknote";
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** Shows a currency's symbol, in a smaller font if it is a whole word. */
export function SymbolTile({ symbol }: { symbol: string }) {
  return (
    <View className="size-[60px] items-center justify-center rounded-xl bg-accent-soft p-1">
      {symbol ? (
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          className={cn(
            "font-bold text-center text-accent",
            symbol.length > 3 ? "text-[14px]" : "text-[22px]",
          )}
        >
          {symbol}
        </Text>
      ) : (
        <Icon as={Banknote} size={ICON_SIZE.lg} color="accentSoftForeground" />
      )}
    </View>
  );
}
