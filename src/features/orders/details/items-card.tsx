import Package from "lucide-react-native/icons/package";
import { Image, View } from "react-native";
import type { OrderDetailItem } from "@/domain/orders/records";
import { faNumber } from "@/domain/text/fa-number";
import { useVariantAttributes } from "@/features/inventory/variant-lookup";
import { PriceText } from "@/money/price-text";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { Icon } from "@/ui/icon";
import { EmptyText, SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { productCode } from "../product-code";
import type { OrderView } from "./use-order-view";

export function ItemsCard({ view: { order, formatPrice } }: { view: OrderView }) {
  const attributes = useVariantAttributes(order.items.map(({ variant }) => variant));
  const returned = (order.returnRequests ?? [])
    .filter(({ status }) => status === "RETURNED")
    .flatMap(({ items }) => items);
  return (
    <SectionCard title="اقلام سفارش">
      {order.items.length === 0 ? <EmptyText text="قلمی ثبت نشده است" /> : null}
      {order.items.map((item) => (
        <ItemRow
          key={item.id}
          item={item}
          attributes={item.variant ? attributes[item.variant.id] : undefined}
          returned={returned
            .filter(({ saleOrderItemId }) => saleOrderItemId === item.id)
            .reduce((sum, { quantity }) => sum + quantity, 0)}
          formatPrice={formatPrice}
        />
      ))}
    </SectionCard>
  );
}

type ItemRowProps = {
  item: OrderDetailItem;
  attributes?: string;
  /** The quantity that was returned. */
  returned: number;
  formatPrice: OrderView["formatPrice"];
};

function ItemRow({ item, attributes, returned, formatPrice }: ItemRowProps) {
  const { quantity, unitPrice, subtotal, variant } = item;
  const code = productCode(variant, attributes);
  return (
    // Long amounts wrap to the next line, because they would leave no room for the name.
    <View className="flex-row-reverse flex-wrap items-center gap-x-3 gap-y-1">
      <ItemPicture id={item.id} imageUrl={variant?.product?.imageUrl} />
      <View className="min-w-0 flex-1 basis-[92px]">
        <Text numberOfLines={2} className="font-medium leading-[21px]">
          {variant?.product?.name || "محصول"}
        </Text>
        {code ? <Text className="text-[12px] text-muted-foreground">{code}</Text> : null}
        {returned > 0 ? (
          <Text className="font-num-medium text-[12px] text-warning-text">{`${faNumber(returned)} برگشته`}</Text>
        ) : null}
      </View>
      <View className="mr-auto">
        <Text className="font-num text-[12px] text-left text-muted-foreground">
          {`${faNumber(quantity)} × ${formatPrice(unitPrice)}`}
        </Text>
        <PriceText className="font-num-medium text-left">{formatPrice(subtotal)}</PriceText>
      </View>
    </View>
  );
}

type ItemPictureProps = {
  id: number;
  imageUrl?: string | null;
  size?: number;
  /** True in views that are captured as a picture: Android cannot capture the photo in a `CachedProductImage`. */
  isForCapture?: boolean;
};

export function ItemPicture({ id, imageUrl, size = 46, isForCapture = false }: ItemPictureProps) {
  const box = { width: size, height: size };
  return (
    <View className="items-center justify-center overflow-hidden rounded-xl bg-surface-tertiary" style={box}>
      {imageUrl && isForCapture ? (
        // Without `resizeMethod`, Android would decode the photo in full size for this small tile.
        <Image source={{ uri: imageUrl }} resizeMethod="resize" style={box} />
      ) : imageUrl ? (
        <CachedProductImage uri={imageUrl} recyclingKey={String(id)} style={box} />
      ) : (
        <Icon as={Package} color="mutedForeground" />
      )}
    </View>
  );
}
