/*
 * Offers the other active variants of a line's product as buttons and reports the one pressed. The
 * product is loaded by the line's `productId`, and loading, failure and an empty result each have
 * their own display. The choice is not kept here: it goes out through `onChange` and comes back as
 * `item.targetVariantId`.
 */
import { ActivityIndicator, Pressable, View } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { faNumber } from "@/domain/text/fa-number";
import { useProduct } from "@/records/products/api";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";

type ReclassTargetPickerProps = {
  item: InventoryDocumentItem;
  onChange: (variantId: number, targetVariantId: number) => void;
};

/** Lets the user select another variant of the same product, which receives the line's stock. */
export function ReclassTargetPicker({ item, onChange }: ReclassTargetPickerProps) {
  return (
    <View className="gap-1.5">
      <Text className="text-[12px] text-muted-foreground">به تنوع</Text>
      <Targets item={item} onChange={onChange} />
    </View>
  );
}

function Targets({ item, onChange }: ReclassTargetPickerProps) {
  const { colors, isDark } = useTheme();
  // Called before the check for a missing `productId`, because a hook must run on every render.
  const product = useProduct(item.productId);
  if (!item.productId)
    return (
      <Text className="text-[12px] text-muted-foreground">این ردیف را حذف و کالا را دوباره اضافه کنید.</Text>
    );
  if (product.isLoading)
    return <ActivityIndicator size="small" color={isDark ? colors.link : colors.accent} />;

  // A failed refetch is ignored while earlier data exists, so the buttons stay usable.
  if (product.isError && !product.data)
    return <TextLink label="تلاش دوباره برای دریافت تنوع‌ها" onPress={() => void product.refetch()} />;

  // Leaves out the line's own variant. A variant without an `active` value is kept; only an
  // explicit false removes it.
  const targets = (product.data?.variants ?? []).filter(
    ({ id, active }) => id !== item.variantId && active !== false,
  );
  if (targets.length === 0)
    return <Text className="text-[12px] text-danger-text">این کالا تنوع فعال دیگری ندارد.</Text>;
  return (
    <View className="flex-row-reverse flex-wrap gap-2">
      {targets.map(({ id, attributes = [], isDefault }) => {
        const values = attributes.map(({ value }) => value).filter(Boolean);
        // Values "A" and "B" give "A / B". If no value is left, the default variant gets a fixed
        // name and any other shows its id, so no button is blank.
        const text = values.join(" / ") || (isDefault ? "کالای پایه" : `تنوع ${faNumber(id)}`);
        const isChosen = id === item.targetVariantId;
        return (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={`انتقال ${item.productName} به تنوع ${text}`}
            aria-selected={isChosen}
            onPress={withSelection(() => onChange(item.variantId, id))}
            className={cn(
              "min-h-11 justify-center rounded-xl border px-3.5 active:opacity-70",
              isChosen ? "border-accent bg-accent-soft" : "border-border bg-background",
            )}
          >
            <Text className={cn("text-[13px]", isChosen && "font-medium text-accent-soft-foreground")}>
              {text}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
