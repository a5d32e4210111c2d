import { Pressable, View } from "react-native";
import { isolateLtr } from "@/domain/text/persian";
import { PriceText } from "@/money/price-text";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import type { SaleProduct } from "@/records/products/sale-catalogue";
import { cn } from "@/ui/cn";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import type { SaleScanChooser } from "./scan-result";

type SaleScanChooserSheetProps = {
  /** Null keeps the sheet closed. */
  chooser: SaleScanChooser | null;
  formatPrice: (amount: number) => string;
  priceLabel?: (product: SaleProduct) => { main: string };
  onChoose: (product: SaleProduct) => void;
  onClose: () => void;
};

/** Lets the seller choose the right product when several have the same code. */
export function SaleScanChooserSheet(props: SaleScanChooserSheetProps) {
  const { chooser, formatPrice, priceLabel, onChoose, onClose } = props;
  const code = chooser ? isolateLtr(chooser.code) : "";
  return (
    <AppSheet isOpen={chooser !== null} onClose={onClose} title="کدام کالا؟">
      <Text className="font-num text-[13px] text-muted-foreground">
        {`کد ${code} به چند کالا تعلق دارد. کالایی را که در دست دارید انتخاب کنید.`}
      </Text>
      <View>
        {chooser?.products.map((product, index) => (
          <ProductOption
            key={product.id}
            product={product}
            price={priceLabel?.(product).main ?? formatPrice(product.finalPrice)}
            isFirst={index === 0}
            onPress={() => onChoose(product)}
          />
        ))}
      </View>
    </AppSheet>
  );
}

function detailOf({ variantAttributes = {}, sku }: SaleProduct): string {
  const values = Object.values(variantAttributes).filter(Boolean).join(" · ");
  return values || (sku?.trim() ? `کد کالا: ${isolateLtr(sku.trim())}` : "");
}

type ProductOptionProps = { product: SaleProduct; price: string; isFirst: boolean; onPress: () => void };

function ProductOption({ product, price, isFirst, onPress }: ProductOptionProps) {
  const detail = detailOf(product);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`افزودن ${product.name}`}
      onPress={onPress}
      className={cn(
        "min-h-16 flex-row-reverse items-center gap-3 py-2.5 active:opacity-70",
        !isFirst && "border-border border-t",
      )}
    >
      <ProductThumbnail uri={product.imageUrl} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {product.name}
        </Text>
        {detail ? (
          <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
            {detail}
          </Text>
        ) : null}
      </View>
      <PriceText className="text-[13px]">{price}</PriceText>
    </Pressable>
  );
}
