import { FlashList, type FlashListRef } from "@shopify/flash-list";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { type ReactElement, useCallback, useMemo, useRef } from "react";
import { useWindowDimensions, View } from "react-native";
import { useMoneyDisplay } from "@/money/money-display";
import { usePOSProducts } from "@/records/products/sale-catalogue";
import { listKeyboard } from "@/ui/form/hand-scanner";
import { EmptyState } from "@/ui/list/empty-state";
import { useKeyboardHeight } from "@/ui/use-keyboard-height";
import type { CartLine } from "../sale";
import { stockWarning, variantTitle } from "../sale-product";
import { useSellFlowStore } from "../store";
import type { ResolvedSaleLine } from "../use-sale-pricing";
import { OrderItemCard, type OrderItemCardProps } from "./order-item-card";

type PricedLine = Pick<ResolvedSaleLine, "unitPrice" | "customerGroupId" | "groupName">;

type SaleCartListProps = Pick<
  OrderItemCardProps,
  "formatPrice" | "onChangeQuantity" | "onChangePrice" | "onRemove" | "onCode"
> & {
  items: readonly CartLine[];
  /** The service's prices, by variant. */
  resolvedLines?: ReadonlyMap<number, PricedLine>;
  /** Shown above the first line, and scrolls with the list. */
  listHeader?: ReactElement | null;
  /** Height kept free under the last line. */
  bottomInset?: number;
  priceEditable?: boolean;
};

export function SaleCartList({
  items,
  resolvedLines,
  listHeader,
  bottomInset = 0,
  priceEditable = true,
  ...row
}: SaleCartListProps) {
  const { format } = useMoneyDisplay();
  const branchId = useSellFlowStore((sale) => sale.branchId);
  // After a submission without a reply, stock may be missing because this very cart was sold, so show no warnings.
  const isUnanswered = useSellFlowStore((sale) => sale.unanswered !== null);
  const { data: products } = usePOSProducts({ branchId });
  const stock = useMemo(() => new Map(products?.map((product) => [product.id, product])), [products]);
  const list = useRef<FlashListRef<CartLine>>(null);
  // Includes the keyboard, which may still be open from typing a quantity when the price field appears.
  const covered = Math.max(bottomInset, useKeyboardHeight());
  const shownEnd = useWindowDimensions().height - covered - FIELD_GAP;
  const bringUp = useCallback(
    (field: View | null) =>
      field?.measureInWindow((_x, top, _width, height) => {
        const hidden = top + height - shownEnd;
        if (hidden <= 0 || !list.current) return;
        const offset = list.current.getAbsoluteLastScrollOffset() + hidden;
        list.current.scrollToOffset({ offset, animated: true });
      }),
    [shownEnd],
  );

  const ratedPriceOf = ({ referencePrice, priceEdited }: CartLine, priced?: PricedLine) =>
    referencePrice && !priceEdited
      ? {
          unitPrice: priced?.unitPrice ?? null,
          note: `${format(referencePrice.price, referencePrice.currencyCode)} به نرخ روز`,
        }
      : null;
  const groupPriceOf = ({ priceEdited }: CartLine, priced?: PricedLine) =>
    !priceEdited && priced && priced.customerGroupId !== null
      ? { unitPrice: priced.unitPrice, groupName: priced.groupName }
      : null;

  return (
    <FlashList
      ref={list}
      data={items as CartLine[]}
      extraData={resolvedLines}
      keyExtractor={({ variantId }) => String(variantId)}
      renderItem={({ item }) => {
        const priced = resolvedLines?.get(item.variantId);
        return (
          <OrderItemCard
            {...row}
            // FlashList reuses its cells, so without a key, a half-typed price would appear on another line.
            key={item.variantId}
            item={item}
            priceEditable={priceEditable}
            getVariantTitle={variantTitle}
            groupPrice={groupPriceOf(item, priced)}
            ratedPrice={ratedPriceOf(item, priced)}
            stockWarning={isUnanswered ? null : stockWarning(item, stock.get(item.variantId))}
            onShowPrice={bringUp}
          />
        );
      }}
      ItemSeparatorComponent={CardGap}
      ListHeaderComponent={listHeader}
      ListEmptyComponent={
        <EmptyState
          icon={ShoppingCart}
          title="سبد خالی است"
          message="از تب «کالاها» محصول اضافه کنید یا بارکد بزنید"
        />
      }
      contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottomInset + 12 }}
      {...listKeyboard()}
    />
  );
}

const CardGap = () => <View className="h-2.5" />;
const FIELD_GAP = 12;
