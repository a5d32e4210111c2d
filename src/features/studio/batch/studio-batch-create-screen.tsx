/*
 * Puts the new-batch form together: options as the list header, products as rows, and a footer
 * that sends the order. `useBatchOrder` owns the choices and the sending, and this screen keeps
 * the search text alone. Typing changes the listed products but not `order.chosen`, so ticks
 * outlive a search.
 */
import Sparkles from "lucide-react-native/icons/sparkles";
import { useState } from "react";
import { FlatList, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { CatalogList } from "../catalog-list";
import { StudioFlowFooter } from "../frame/studio-flow-footer";
import { StudioHeader } from "../frame/studio-header";
import { useStudioCatalogSearch } from "../use-catalog-search";
import { BatchOptions } from "./batch-options";
import { ProductTickRow } from "./product-tick-row";
import { useBatchOrder } from "./use-batch-order";

/** Starts a batch: one picture for each chosen product, all made in the same way. */
export function StudioBatchCreateScreen() {
  const order = useBatchOrder();
  const [search, setSearch] = useState("");
  const products = useStudioCatalogSearch(search);
  // The list gets `order.chosen` as `extraData` because a FlatList doesn't redraw its rows when
  // nothing but outside state changes. This relies on `toggle` making a new map for each change.
  // The count includes ticked products that the current search hides.
  const count = order.chosen.size;
  return (
    <View className="flex-1 bg-background">
      <StudioHeader title="ساخت گروهی" onBack={order.exit.close} />
      <FlatList
        className="flex-1"
        data={products.data}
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
        ListEmptyComponent={
          <CatalogList
            products={products}
            emptyText={products.isNarrowed ? "محصولی با این نام پیدا نشد." : "هنوز محصولی ثبت نشده است."}
          />
        }
      />
      <StudioFlowFooter
        action={{
          label: count > 0 ? `ساخت ${faNumber(count)} تصویر` : "محصولات را انتخاب کنید",
          icon: Sparkles,
          // `submit` handles its own errors, so the promise can be dropped here.
          onPress: () => void order.submit(),
          loading: order.isCreating,
          disabled: count === 0,
          hint: count === 0 ? "دست‌کم یک محصول عکس‌دار انتخاب کنید." : null,
        }}
      />
      {order.exit.question}
    </View>
  );
}
