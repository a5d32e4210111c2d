/*
 * Turns a name as it is typed into at most four product rows that can be tapped. The trimmed name
 * is debounced and sent to the catalogue query, and a tap hands the whole product to `onPick`. The
 * typed name stays with the caller, so picking a row changes nothing here by itself.
 */
import Package from "lucide-react-native/icons/package";
import { Pressable, View } from "react-native";
import { nameParts } from "@/domain/catalog/name-parts";
import { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { type SaleProduct, usePOSProducts } from "@/records/products/sale-catalogue";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";

/**
 * Serves twice: as the limit sent with the query and as the cut before rendering, so a longer
 * answer still shows four rows.
 */
const MOST = 4;

/** Suggests products from the shop's catalogue that match a typed name. */
export function CatalogueMatches({ name, onPick }: { name: string; onPick: (product: SaleProduct) => void }) {
  const { formatPrice } = usePriceFormatter();
  const search = useDebouncedValue(name.trim());
  // The debounced text lags behind the field. Once the field is cleared, `search` still holds the
  // old name for a moment, so the live `name` is checked as well to hide the rows at once. A
  // single character asks for nothing.
  const isAsked = search.length > 1 && name.trim() !== "";
  const { data: products = [] } = usePOSProducts(
    { search, limit: MOST },
    { enabled: isAsked, keepPreviousResults: true },
  );
  if (!isAsked || products.length === 0) return null;
  return (
    <View className="mt-1 overflow-hidden rounded-xl border border-border bg-surface">
      {products.slice(0, MOST).map((product, index) => {
        const { title, variant } = nameParts(product.name);
        return (
          <Pressable
            key={product.id}
            accessibilityRole="button"
            accessibilityLabel={`انتخاب کالای ${product.name}`}
            accessibilityValue={spokenValue("", formatPrice(product.finalPrice))}
            onPress={withSelection(() => onPick(product))}
            className={cn(
              "min-h-11 flex-row-reverse items-center gap-2 px-3 py-1 active:opacity-70",
              index > 0 && "border-t border-separator",
            )}
          >
            <Icon as={Package} size={ICON_SIZE.sm} color="mutedForeground" />
            <View className="min-w-0 flex-1">
              <Text numberOfLines={1} className="text-[13px]">
                {title}
              </Text>
              {variant ? <Text className="text-[12px] text-muted-foreground">{variant}</Text> : null}
            </View>
            <PriceText className="text-[12px]">{formatPrice(product.finalPrice)}</PriceText>
          </Pressable>
        );
      })}
    </View>
  );
}
