import Barcode from "lucide-react-native/icons/barcode";
import Info from "lucide-react-native/icons/info";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import Store from "lucide-react-native/icons/store";
import Tag from "lucide-react-native/icons/tag";
import Trash2 from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { faNumber } from "@/domain/text/fa-number";
import { LivePriceHint } from "@/money/live-prices";
import { roundToPrecision, useMoneyDisplay } from "@/money/money-display";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { VariantDraft } from "../product-form/variant-drafts";
import { getSaleKindLabel } from "../products/sale-kinds";
import { InactiveMark } from "./inactive-mark";

type VariantCardProps = {
  variant: VariantDraft;
  onEdit?: () => void;
  onDelete?: () => void;
  readOnly?: boolean;
  imageUrl?: string;
};

/** Shows the main data of a variant: title, attribute values, price and barcode. */
export function VariantCard({ variant, onEdit, onDelete, readOnly = false, imageUrl }: VariantCardProps) {
  const { colors, isDark } = useTheme();
  const { title, active, barcode } = variant;
  const isLocked = readOnly || variant.readOnly === true;
  const card = (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title || "بدون عنوان"}
      disabled={!onEdit || isLocked}
      onPress={onEdit}
      className="gap-2.5 rounded-2xl border p-3 active:opacity-80"
      style={
        active
          ? { borderColor: `${isDark ? colors.link : colors.accent}30`, backgroundColor: colors.surface }
          : { borderColor: colors.border, backgroundColor: `${colors.surface}80` }
      }
    >
      <View className="flex-row-reverse items-center gap-2.5">
        {imageUrl ? (
          <View className="size-10 overflow-hidden rounded-xl bg-surface-secondary">
            <CachedProductImage uri={imageUrl} />
          </View>
        ) : null}
        <View className="flex-1 flex-row-reverse items-center gap-2">
          <Text numberOfLines={1} className={cn("shrink font-bold", !active && "text-muted-foreground")}>
            {title || "بدون عنوان"}
          </Text>
          {active ? null : <InactiveMark />}
        </View>
        {onDelete ? <View className="w-6" /> : null}
      </View>
      {variant.readOnly ? (
        <View className="flex-row-reverse items-center gap-1.5 self-end rounded-xl bg-warning/15 px-2.5 py-1">
          <Icon as={Info} size={ICON_SIZE.xs} color="warningText" />
          <Text className="text-[12px] text-warning-text">ویرایش از پنل انجام شود</Text>
        </View>
      ) : null}
      <Facts variant={variant} />
      <PriceRow variant={variant} />
      {barcode ? (
        <View className="flex-row-reverse items-center gap-1.5">
          <Icon as={Barcode} size={ICON_SIZE.sm} color="mutedForeground" />
          <Text numberOfLines={1} className="shrink text-[12px] text-muted-foreground">
            {barcode}
          </Text>
        </View>
      ) : null}
    </Pressable>
  );
  if (!onDelete) return card;
  // The delete button is next to the card, not inside it, because HTML does not allow a button inside a button.
  return (
    <View>
      {card}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ${title}`}
        aria-disabled={isLocked}
        disabled={isLocked}
        hitSlop={8}
        onPress={onDelete}
        className="absolute top-3 left-3 size-10 items-center justify-center"
        style={{ opacity: isLocked ? 0.3 : 1 }}
      >
        <Icon as={Trash2} color="destructive" />
      </Pressable>
    </View>
  );
}

/** The variant's attribute values, and a note if the variant is sold only online or only in person. */
function Facts({ variant: { attributes = [], saleKind } }: { variant: VariantDraft }) {
  const isEverywhere = !saleKind || saleKind === "BOTH";
  if (attributes.length === 0 && isEverywhere) return null;
  return (
    <View className="flex-row-reverse flex-wrap gap-1.5">
      {attributes.map(({ keyName, keyDisplayName, value }) => (
        <Text
          key={keyName}
          numberOfLines={1}
          className="max-w-full rounded-full bg-accent-soft px-2.5 py-0.5 text-[12px] text-accent-soft-foreground"
        >
          {keyDisplayName || keyName}: {value}
        </Text>
      ))}
      {isEverywhere ? null : (
        <View className="flex-row-reverse items-center gap-1 rounded-full bg-warning/15 px-2.5 py-0.5">
          <Icon
            as={saleKind === "ONLINE_ONLY" ? ShoppingCart : Store}
            size={ICON_SIZE.xs}
            color="warningText"
          />
          <Text className="text-[12px] text-warning-text">{getSaleKindLabel(saleKind)}</Text>
        </View>
      )}
    </View>
  );
}

function PriceRow({ variant: { price, discountPercent = 0, currencyId } }: { variant: VariantDraft }) {
  const { format, labelOf, precisionOf, resolve } = useMoneyDisplay();
  if (typeof price !== "number") return null;
  const hasDiscount = discountPercent > 0;
  const finalPrice = hasDiscount
    ? roundToPrecision(getEffectiveUnitPrice(price, discountPercent), precisionOf(currencyId) ?? 0)
    : price;
  const numberOf = (amount: number) => format(amount, currencyId, { withLabel: false });
  return (
    <View className="gap-1">
      <View className="flex-row-reverse items-center gap-2">
        {hasDiscount ? (
          <>
            <Text className="rounded-full bg-success/15 px-2 font-num text-[12px] text-success">
              {faNumber(discountPercent)}٪
            </Text>
            <Text className="font-num text-[12px] text-muted-foreground line-through">{numberOf(price)}</Text>
          </>
        ) : null}
        <Text className="font-num-bold">{numberOf(finalPrice)}</Text>
        <Text className="text-[12px] text-muted-foreground">{labelOf(currencyId)}</Text>
        <Icon as={Tag} size={ICON_SIZE.xs} color="mutedForeground" />
      </View>
      <LivePriceHint price={finalPrice} currencyCode={resolve(currencyId).code} />
    </View>
  );
}
