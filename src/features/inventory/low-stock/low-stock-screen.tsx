/*
 * Shows the low-stock report with the most urgent rows first, above a button that starts a goods
 * receipt. The page and `Body` both call `useLowStock` without a branch, so they use the same
 * query key and share one cached reply, and the header's count belongs to the same rows as the
 * list. `Body` sorts the rows, looks up attributes for the first of them, and then chooses between
 * a spinner, a failure, two different empty notices and the list.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import CircleCheck from "lucide-react-native/icons/circle-check";
import PackagePlus from "lucide-react-native/icons/package-plus";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { useMemo } from "react";
import { ActivityIndicator, RefreshControl, View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { haptic, withImpact } from "@/ui/haptic";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { ListFailure, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { useVariantAttributes } from "../variant-lookup";
import { useHasStockThresholds, useLowStock } from "./api";
import { LowStockCard } from "./low-stock-card";
import { byShortfall, countProducts } from "./rows";

/** The URL of one request has no room for more codes. Variants further down show their SKU instead of attributes. */
const MAX_CODES = 200;

/** Lists the products that the shop should reorder. */
export function LowStockPage() {
  const router = useRouter();
  const back = useSafeBack("/(tabs)/dashboard");
  // Without data there are no rows, so the count is 0 and the header shows no subtitle.
  const { data: rows = [] } = useLowStock();
  // Can be lower than the number of cards, because two variants of one product make two cards but
  // count once.
  const count = countProducts(rows);
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        sideSlotWidth={48}
        rightAction={<HeaderBackButton onPress={back} />}
        centerContent={
          <View className="items-center">
            <Text accessibilityRole="header" className="font-medium text-[16px] leading-[24px]">
              کمبود موجودی
            </Text>
            {count > 0 ? (
              <Text numberOfLines={1} className="text-[12px] leading-[18px] text-muted-foreground">
                {`${faNumber(count)} کالا به نقطهٔ سفارش رسیده`}
              </Text>
            ) : null}
          </View>
        }
      />
      <Body />
      <BottomBar>
        <AppButton
          size="lg"
          icon={PackagePlus}
          label="ثبت سند ورود"
          onPress={withImpact(() =>
            router.push({ pathname: "/inventory-document", params: { type: "GOODS_RECEIPT" } }),
          )}
        />
      </BottomBar>
    </View>
  );
}

function Body() {
  const router = useRouter();
  const { colors } = useTheme();
  const query = useLowStock();
  // Given to the failure and to the empty notices as well as to the list, so the report can be
  // refreshed in those states too.
  const refresh = useListRefresh(query.refetch);
  const hasThresholds = useHasStockThresholds();
  // `byShortfall` returns a new array on each call. The memo keeps the same one until the query's
  // data changes, so other renders neither sort again nor hand the list new data.
  const rows = useMemo(() => byShortfall(query.data ?? []), [query.data]);
  // The cut comes after the sort, so the most urgent rows get their attributes: of 250 rows, the
  // first 200 are looked up and the last 50 are not.
  const attributes = useVariantAttributes(rows.slice(0, MAX_CODES).map(({ variant }) => variant));

  if (query.isLoading) {
    return (
      <View accessibilityRole="progressbar" className="flex-1 items-center justify-center">
        <ActivityIndicator size="large" color={colors.accent} />
      </View>
    );
  }
  // A failed refetch does not remove rows that were loaded before, so the failure takes over the
  // screen only when there are none to show.
  if (query.error && rows.length === 0) {
    return <ListFailure title="خطا در دریافت گزارش کمبود موجودی" error={query.error} refresh={refresh} />;
  }
  // Compares with `false` because undefined means that it is not known whether reorder points
  // exist. That is not enough to say that none are set, so it falls through to the next notice.
  if (rows.length === 0 && hasThresholds === false) {
    return (
      <ListNotice
        icon={TriangleAlert}
        title="هنوز نقطهٔ سفارش تعیین نشده است"
        message="تا وقتی برای کالاها نقطهٔ سفارش مشخص نکنید، این گزارش خالی می‌ماند و هشدار کمبود صادر نمی‌شود."
        refresh={refresh}
      >
        <AppButton
          variant="outline"
          label="تعیین نقطهٔ سفارش"
          className="mt-3 px-6"
          onPress={withImpact(() =>
            router.push({ pathname: "/(tabs)/manage", params: { type: "products" } }),
          )}
        />
      </ListNotice>
    );
  }
  // Comes after the two checks above, so an empty report counts as good news only if the query did
  // not fail and reorder points are not known to be missing.
  if (rows.length === 0) {
    return (
      <ListNotice
        icon={CircleCheck}
        tone="success"
        title="هیچ کالایی به نقطهٔ سفارش نرسیده"
        message="کالاهایی که موجودی قابل فروششان به نقطهٔ سفارش یا کمتر برسد، اینجا نشان داده می‌شوند."
        refresh={refresh}
      />
    );
  }
  // Keyed by the row's own id, because one variant can have a row in each of several branches.
  // Such rows share their attributes, which are looked up by variant.
  return (
    <FlashList
      data={rows}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => (
        <LowStockCard
          row={item}
          attributes={attributes[item.variantId]}
          onPress={() => {
            haptic.selection();
            // A row whose product is unknown has no page to open, so a tap on it gives only the
            // haptic.
            const productId = item.variant?.product?.id;
            if (productId) router.push(`/product/${productId}`);
          }}
        />
      )}
      ItemSeparatorComponent={RowGap}
      contentContainerStyle={LIST_PADDING}
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}
