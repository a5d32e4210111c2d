import Sparkles from "lucide-react-native/icons/sparkles";
import { useState } from "react";
import { ActivityIndicator, FlatList, Pressable, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { StudioFlowFooter } from "../frame/studio-flow-footer";
import { StudioHeader } from "../frame/studio-header";
import { useStudioCatalogSearch } from "../use-catalog-search";
import { BatchOptions } from "./batch-options";
import { ProductTickRow } from "./product-tick-row";
import { useBatchOrder } from "./use-batch-order";

/** The same picture for many products at once. */
export function StudioBatchCreateScreen() {
  const goBack = useSafeBack("/studio");
  const order = useBatchOrder();
  const [search, setSearch] = useState("");
  const products = useStudioCatalogSearch(search);
  const count = order.chosen.size;
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title="ساخت گروهی" onBack={goBack} />
      <FlatList
        className="flex-1"
        data={products.isError ? [] : products.data}
        keyExtractor={({ id }) => String(id)}
        extraData={order.chosen}
        keyboardShouldPersistTaps="handled"
        ListHeaderComponent={<BatchOptions order={order} search={search} onSearch={setSearch} />}
        renderItem={({ item }) => (
          <ProductTickRow
            product={item}
            isTicked={order.chosen.has(item.id)}
            onPress={() => order.toggle(item)}
          />
        )}
        ListEmptyComponent={<NoProducts products={products} isSearching={search.trim() !== ""} />}
      />
      <StudioFlowFooter
        action={{
          label: count > 0 ? `ساخت ${faNumber(count)} تصویر` : "محصولات را انتخاب کنید",
          icon: Sparkles,
          onPress: () => void order.submit(),
          loading: order.isCreating,
          disabled: count === 0,
          hint: count === 0 ? "دست‌کم یک محصول عکس‌دار انتخاب کنید." : null,
        }}
      />
    </View>
  );
}

type NoProductsProps = { products: ReturnType<typeof useStudioCatalogSearch>; isSearching: boolean };

function NoProducts({ products, isSearching }: NoProductsProps) {
  const { colors } = useTheme();
  if (products.isError) {
    return (
      <Pressable
        accessibilityRole="button"
        onPress={() => void products.refetch()}
        className="px-5 py-4 active:opacity-60"
      >
        <Text className="font-medium text-link">دریافت محصولات ناموفق بود؛ تلاش دوباره</Text>
      </Pressable>
    );
  }
  if (!products.data) return <ActivityIndicator className="py-8" color={colors.accent} />;
  return (
    <Text className="px-5 py-8 text-center text-muted-foreground">
      {isSearching ? "محصولی با این نام پیدا نشد." : "هنوز محصولی ثبت نشده است."}
    </Text>
  );
}
