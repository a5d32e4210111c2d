/*
 * Shows the storage locations of one product, grouped by branch and then by variant, with buttons
 * to add more. The screen takes the product's id from the route, loads the product and passes it
 * to `Body`, which also waits for the branches before it draws the cards. An add button does not
 * open a picker itself: it reports a target upwards, and the screen stores it, which opens the one
 * `LocationPicker` that all cards share. The picker's search text is stored there too, so it
 * carries over from one target to the next.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import MapPin from "lucide-react-native/icons/map-pin";
import Plus from "lucide-react-native/icons/plus";
import ScanLine from "lucide-react-native/icons/scan-line";
import { useState } from "react";
import { ActivityIndicator, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import type { NormalizedProduct, ProductVariantRecord } from "@/domain/catalog/product-record";
import { useProduct } from "@/records/products/api";
import { AppButton } from "@/ui/app-button";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useSafeBack } from "@/ui/use-safe-back";
import { LocationChip } from "./location-chip";
import { LocationPicker, type LocationPickerTarget } from "./location-picker";
import { useStorageBranches } from "./use-storage-branches";

/** The storage locations of each active variant of a product, by branch. Users with permission can change them. */
export function ProductLocationsScreen() {
  const router = useRouter();
  const { productId } = useLocalSearchParams<{ productId: string }>();
  // `parseInt` gives NaN for text without leading digits, and `|| null` turns NaN and 0 into null:
  // "42" gives 42, "abc" gives null.
  const id = Number.parseInt(productId, 10) || null;
  // Without a usable id there is no product page to name, so the manage tab takes its place.
  const back = useSafeBack(id ? `/product/${id}` : "/(tabs)/manage");
  const product = useProduct(id);
  // Set by `Body` through `onAdd`, and cleared when the picker closes or has assigned a location.
  const [target, setTarget] = useState<LocationPickerTarget | null>(null);
  // Not cleared when the picker closes: after `b25` for one variant, the picker for the next
  // starts with `b25` already searched.
  const [searchText, setSearchText] = useState("");
  // The error view replaces the body only if there is no product at all, so a failed refetch
  // leaves a loaded product on screen.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        rightAction={<HeaderBackButton onPress={back} />}
        centerContent={
          <>
            <Text accessibilityRole="header" className="font-medium text-[16px] leading-[24px]">
              محل کالا
            </Text>
            {product.data ? (
              <Text numberOfLines={1} className="text-[12px] leading-[18px] text-muted-foreground">
                {product.data.name}
              </Text>
            ) : null}
          </>
        }
        leftAction={
          <MobileScreenHeaderActionButton
            accessibilityLabel="اسکن برچسب محل"
            onPress={() => router.push("/inventory/location-scan")}
          >
            <Icon as={ScanLine} />
          </MobileScreenHeaderActionButton>
        }
      />
      {product.isError && !product.data ? (
        <ErrorState title="خطا در دریافت کالا" error={product.error} onRetry={() => void product.refetch()} />
      ) : (
        <Body product={product.data ?? null} isLoading={product.isLoading} onAdd={setTarget} />
      )}
      <LocationPicker
        target={target}
        searchText={searchText}
        onSearchTextChange={setSearchText}
        onClose={() => setTarget(null)}
      />
    </View>
  );
}

type BodyProps = {
  product: NormalizedProduct | null;
  isLoading: boolean;
  onAdd: (target: LocationPickerTarget) => void;
};

function Body({ product, isLoading, onAdd }: BodyProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { branches, ...branchQuery } = useStorageBranches();
  const { unknown, can } = usePermissions();
  // Unknown permissions count as granted here, so the buttons are hidden only once the permissions
  // are known to lack this one.
  const mayManage = unknown || can("inventory.locations.manage");
  // The cards need both the variants and the branches, so either query keeps the spinner up.
  if (isLoading || branchQuery.isLoading) {
    return (
      <View accessibilityRole="progressbar" className="flex-1 items-center justify-center">
        <ActivityIndicator size="large" color={colors.accent} />
      </View>
    );
  }
  if (branchQuery.error) {
    return (
      <ErrorState
        title="خطا در دریافت شعبه‌ها"
        error={branchQuery.error}
        onRetry={() => void branchQuery.refetch()}
      />
    );
  }
  // Must come after the loading and error checks, because the list is empty in those states too.
  // Only here does an empty list mean that no branch uses locations.
  if (branches.length === 0) {
    return (
      <EmptyState
        icon={MapPin}
        title="محل کالا برای هیچ شعبه‌ای روشن نیست. ساختار انبار را در پنل مدیریت، «شعبه‌ها ← محل کالا»، تعریف کنید."
      />
    );
  }
  // Drops a variant only if `active` is exactly false, so one without that field still counts as
  // active. A missing product gives an empty list.
  const variants = (product?.variants ?? []).filter(({ active }) => active !== false);
  // Counts active variants only. A product with three variants, one of them active, is treated as
  // having one: its card has no name, the picker's title uses the product's name, and the button
  // for all variants is left out.
  const hasSeveral = variants.length > 1;
  return (
    <ScrollView contentContainerStyle={{ gap: 20, padding: 16, paddingBottom: bottom + 16 }}>
      {branches.map((branch) => (
        <View key={branch.id} className="gap-2.5">
          {branches.length > 1 ? (
            <Text accessibilityRole="header" className="px-1 font-bold text-[15px]">
              {branch.name}
            </Text>
          ) : null}
          {variants.map((variant) => (
            <VariantCard
              key={variant.id}
              variant={variant}
              branchId={branch.id}
              name={hasSeveral ? variantName(variant) : undefined}
              mayManage={mayManage}
              onAdd={() =>
                onAdd({
                  branchId: branch.id,
                  variantId: variant.id,
                  label: hasSeveral ? variantName(variant) : (product?.name ?? ""),
                })
              }
            />
          ))}
          {product && hasSeveral && mayManage ? (
            <AppButton
              variant="secondary"
              icon={Plus}
              label="یک محل برای همهٔ تنوع‌ها"
              onPress={() => onAdd({ branchId: branch.id, productId: product.id, label: "همهٔ تنوع‌ها" })}
            />
          ) : null}
        </View>
      ))}
    </ScrollView>
  );
}

/**
 * Joins the attribute values, so `Red` and `XL` become `Red / XL`. Without attributes, the default
 * variant gets a fixed name and the others show their id, which keeps them apart.
 */
function variantName({ id, attributes = [], isDefault }: ProductVariantRecord): string {
  if (attributes.length > 0) return attributes.map(({ value }) => value).join(" / ");
  return isDefault ? "تنوع اصلی" : `تنوع ${id}`;
}

type VariantCardProps = {
  variant: ProductVariantRecord;
  branchId: number;
  /** Only set if the product has several variants. */
  name?: string;
  /**
   * Shows the add button, and is passed on to each chip.
   */
  mayManage: boolean;
  onAdd: () => void;
};

/**
 * One variant in one branch. The same variant gets a card under each branch, and each card shows
 * just that branch's part of its locations.
 */
function VariantCard({ variant, branchId, name, mayManage, onAdd }: VariantCardProps) {
  // `storageLocations` can mix several branches, so without this filter a card would also show the
  // shelves of other branches. A missing list counts as empty.
  const locations = (variant.storageLocations ?? []).filter((one) => one.branchId === branchId);
  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      {name ? <Text className="font-medium">{name}</Text> : null}
      {locations.length === 0 ? (
        <Text className="text-[13px] text-muted-foreground">بدون محل</Text>
      ) : (
        <View className="flex-row-reverse flex-wrap gap-2">
          {locations.map((location) => (
            <LocationChip
              key={location.locationId}
              location={location}
              variantId={variant.id}
              mayManage={mayManage}
            />
          ))}
        </View>
      )}
      {mayManage ? <AppButton variant="outline" icon={Plus} label="افزودن محل" onPress={onAdd} /> : null}
    </View>
  );
}
