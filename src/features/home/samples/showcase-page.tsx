/*
 * Draws a product showcase: a header with two icons, a row of category chips and a scrolling list
 * of product cards. The chips and cards come from the constant lists in showcase-products.
 * ShowcasePage reads the theme once and hands colors and isDark down to the cards, so the selected
 * chip and the prices get the same accent ink from accentInk. The category state decides which
 * chip is highlighted.
 */
import Funnel from "lucide-react-native/icons/funnel";
import Search from "lucide-react-native/icons/search";
import Star from "lucide-react-native/icons/star";
import { useState } from "react";
import { Pressable, ScrollView, View } from "react-native";
import { Frosted } from "@/ui/frosted";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { FilterRow } from "@/ui/list/filter-bar";
import { Text } from "@/ui/text";
import type { ThemeColors } from "@/ui/theme/theme-colors";
import { useTheme } from "@/ui/theme/use-theme";
import { SampleHeader } from "./sample-header";
import { IN_STOCK, SHOWCASE_CATEGORIES, SHOWCASE_PRODUCTS, type ShowcaseProduct } from "./showcase-products";
import { AMBER, GREEN, RED, soft } from "./tones";

/**
 * The header icons are built with map, so each needs a key. Index 0 is the search icon and index 1
 * the filter icon; the key and the accessibility label both depend on that order, so reordering
 * the icons means changing those conditions too.
 */
export function ShowcasePage() {
  const { colors, isDark } = useTheme();
  // Must hold an id from SHOWCASE_CATEGORIES. With "all", the first chip is highlighted on the
  // first render; an id outside the list would leave no chip highlighted.
  const [category, setCategory] = useState("all");
  return (
    <View className="flex-1 bg-background">
      <SampleHeader
        title="ویترین"
        note="محصولات و خدمات شما"
        actions={[Search, Funnel].map((icon, index) => (
          <View
            key={index === 0 ? "search" : "filter"}
            accessibilityRole="button"
            accessibilityLabel={index === 0 ? "جستجو" : "فیلتر"}
            className="size-10 items-center justify-center rounded-xl bg-accent-soft"
          >
            <Icon as={icon} color="accentSoftForeground" />
          </View>
        ))}
      />
      <FilterRow>
        {SHOWCASE_CATEGORIES.map(({ id, label, icon }) => {
          const isSelected = id === category;
          // Colours both the icon and the label of a chip, so the two cannot differ.
          const ink = isSelected ? accentInk(colors, isDark) : colors.foreground;
          return (
            <Pressable
              key={id}
              accessibilityRole="button"
              accessibilityLabel={label}
              aria-selected={isSelected}
              onPress={() => setCategory(id)}
            >
              <Frosted className={isSelected ? "rounded-full bg-accent-soft" : "rounded-full"}>
                <View className="min-h-10 flex-row-reverse items-center gap-1.5 px-4">
                  <Icon as={icon} size={ICON_SIZE.sm} color={ink} />
                  <Text className="font-medium text-[13px]" style={{ color: ink }}>
                    {label}
                  </Text>
                </View>
              </Frosted>
            </Pressable>
          );
        })}
      </FilterRow>
      <ScrollView contentContainerClassName="gap-3 px-4 pt-3 pb-6">
        {SHOWCASE_PRODUCTS.map((product) => (
          <ProductCard key={product.id} product={product} colors={colors} isDark={isDark} />
        ))}
      </ScrollView>
    </View>
  );
}

/**
 * Accent colour for text and icons: dark themes use the link colour, light ones the accent itself.
 * Chips and prices both go through here, so a change affects both.
 */
const accentInk = (colors: ThemeColors, isDark: boolean) => (isDark ? colors.link : colors.accent);

type ProductCardProps = { product: ShowcaseProduct; colors: ThemeColors; isDark: boolean };

/**
 * Lays out one product, with the picture at the right and the details beside it. The discount
 * badge and the struck-through old price are left out separately when their field is missing or
 * empty. Product 2 has neither, so its card shows just the current price.
 */
function ProductCard({ product, colors, isDark }: ProductCardProps) {
  const { name, price, originalPrice, discount, icon, stock, rating } = product;
  // Compares the displayed text itself, so stock must be the IN_STOCK constant to turn green;
  // other texts get the muted colour. The tone also goes through soft, which appends two hex
  // digits, so it has to be a six-digit hex colour: "#10B981" becomes "#10B9811F", about 12%
  // opacity.
  const stockTone = stock === IN_STOCK ? GREEN : colors.mutedForeground;
  return (
    <Pressable className="active:opacity-70">
      <Frosted>
        <View className="flex-row-reverse gap-3 p-3">
          <View className="size-24 items-center justify-center rounded-xl bg-accent-soft">
            <Icon as={icon} size={ICON_SIZE.xxl} color="accentSoftForeground" />
            {discount ? (
              <View
                className="absolute top-1 right-1 rounded-md px-1.5 py-0.5"
                style={{ backgroundColor: RED }}
              >
                <Text className="font-num-bold text-[11px] leading-[16px]" style={{ color: "#FFFFFF" }}>
                  {discount}
                </Text>
              </View>
            ) : null}
          </View>
          <View className="min-w-0 flex-1 justify-between">
            <View className="items-end gap-1">
              <Text numberOfLines={1} className="font-bold text-[15px]">
                {name}
              </Text>
              <View className="rounded-full px-2.5 py-0.5" style={{ backgroundColor: soft(stockTone) }}>
                <Text className="font-medium text-[12px] leading-[18px]" style={{ color: stockTone }}>
                  {stock}
                </Text>
              </View>
            </View>
            <View className="flex-row-reverse items-end justify-between">
              <View className="flex-row-reverse items-center gap-1">
                <Icon as={Star} size={ICON_SIZE.xs} color={AMBER} fill={AMBER} />
                <Text className="font-num text-[13px]">{rating}</Text>
              </View>
              <View className="items-start">
                {originalPrice ? (
                  <Text className="text-[12px] leading-[18px] text-muted-foreground line-through">
                    {originalPrice}
                  </Text>
                ) : null}
                <Text className="font-bold text-[15px]" style={{ color: accentInk(colors, isDark) }}>
                  {`${price} تومان`}
                </Text>
              </View>
            </View>
          </View>
        </View>
      </Frosted>
    </Pressable>
  );
}
