/*
 * Renders a header with a count and, below it, a list of product proposals where a tap opens the
 * detail route of the tapped one. The page and the list inside it each call
 * `useProductEnrichments`: the page needs the total for its subtitle, the list needs the items.
 * The list settles on one of four views, tested in this order: spinner, failure, empty notice,
 * rows. One `refresh` object serves the failure, the empty notice and the pull gesture.
 */
import { FlashList } from "@shopify/flash-list";
import { Stack, useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleCheck from "lucide-react-native/icons/circle-check";
import Package from "lucide-react-native/icons/package";
import { ActivityIndicator, RefreshControl, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { faNumber } from "@/domain/text/fa-number";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { ListFailure, ListNotice } from "@/ui/list/list-states";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { type ProductEnrichmentListItem, useProductEnrichments } from "./api";
import { EnrichmentHeader } from "./enrichment-header";

/** Lists products that were created with only a few details, and for which the server proposes more. */
export function ProductEnrichmentsPage() {
  const { data } = useProductEnrichments();
  // A total of 0 is treated like data that has not arrived: both leave the subtitle undefined, so
  // the header does not announce zero waiting products.
  const waiting = data?.total ? `${faNumber(data.total)} کالا منتظر تأیید شما` : undefined;
  return (
    <View className="flex-1 bg-background">
      <Stack.Screen options={{ title: "تکمیل خودکار کالا" }} />
      <EnrichmentHeader subtitle={waiting} />
      <Enrichments />
    </View>
  );
}

function Enrichments() {
  const router = useRouter();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const query = useProductEnrichments();
  const refresh = useRefresh(query);
  // Must come before the checks below. Missing data falls back to an empty list there, so the
  // success notice would appear while the first load is still running.
  if (query.isLoading) return <ActivityIndicator size="large" color={colors.accent} style={FILLS} />;
  // An error takes over the screen only when there is nothing to show. If 5 items are loaded and a
  // later refresh fails, the 5 rows stay.
  if (query.error && !query.data?.items?.length) return <ListFailure error={query.error} refresh={refresh} />;
  const items = query.data?.items ?? [];
  // Errors without items have returned already, so an empty list here means that nothing is left
  // to confirm.
  if (items.length === 0) {
    return (
      <ListNotice
        icon={CircleCheck}
        tone="success"
        title="پیشنهادی برای بررسی نمانده است"
        refresh={refresh}
      />
    );
  }
  return (
    <FlashList
      data={items}
      keyExtractor={({ id }) => String(id)}
      ListHeaderComponent={Hint}
      renderItem={({ item }) => (
        <EnrichmentRow
          item={item}
          onPress={() => {
            haptic.selection();
            // The `[enrichmentId]` segment is filled from the parameter of the same name, as text
            // because route parameters are strings.
            router.push({
              pathname: "/product-enrichments/[enrichmentId]",
              params: { enrichmentId: String(item.id) },
            });
          }}
        />
      )}
      ItemSeparatorComponent={RowGap}
      contentContainerStyle={{ ...LIST_PADDING, paddingBottom: bottom + 12 }}
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}

/**
 * Scrolls away with the rows as the list's header, and is absent from the loading, failure and
 * empty views.
 */
const Hint = () => (
  <Text className="pb-3 text-[13px] text-muted-foreground">
    برای کالاهایی که سریع ساخته‌اید، نام استاندارد، دسته‌بندی و مشخصات پیشنهاد شده است. تا تأیید نکنید چیزی
    تغییر نمی‌کند.
  </Text>
);

function EnrichmentRow({ item, onPress }: { item: ProductEnrichmentListItem; onPress: () => void }) {
  const { productName, proposedName, imageUrl, fieldLabels } = item;
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={`بررسی پیشنهاد برای ${productName}`}
      onPress={onPress}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
    >
      <View className="size-[52px] items-center justify-center overflow-hidden rounded-xl bg-accent-soft">
        {imageUrl ? (
          <CachedProductImage uri={imageUrl} />
        ) : (
          <Icon as={Package} color="accentSoftForeground" />
        )}
      </View>
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {productName}
        </Text>
        {proposedName ? (
          <Text numberOfLines={2} className="text-[13px]">
            پیشنهاد: {proposedName}
          </Text>
        ) : null}
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {fieldLabels.join("، ")}
        </Text>
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.md} color="mutedForeground" />
    </AnimatedPressable>
  );
}

/**
 * Lets the spinner fill the space under the header, which centres it there.
 */
const FILLS = { flex: 1 };
