import { FlashList } from "@shopify/flash-list";
import Check from "lucide-react-native/icons/check";
import PackageSearch from "lucide-react-native/icons/package-search";
import Plus from "lucide-react-native/icons/plus";
import { useMemo } from "react";
import { ActivityIndicator, Pressable, View } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput } from "@/domain/inventory/line-quantity";
import { faNumber } from "@/domain/text/fa-number";
import { OthersBySearch } from "@/records/products/others-by-search";
import { ProductThumbnail } from "@/records/products/product-thumbnail";
import { AppButton } from "@/ui/app-button";
import { listKeyboard } from "@/ui/form/hand-scanner";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { ErrorState } from "@/ui/list/error-state";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { NONE, stockText } from "../numbers";
import { useSearchProductVariants } from "../variant-search";
import { type ProductPickerRow, productPickerRows } from "./picked-variant";

const SEARCH_DELAY_MS = 300;
const LIMIT = 30;

type ProductRow = Extract<ProductPickerRow, { kind: "product" }>;

type ProductsTabProps = {
  enabled: boolean;
  branchId: number | null;
  items: InventoryDocumentItem[];
  searchText: string;
  onPick: (row: ProductRow) => void;
  isCreating: boolean;
  /** Absent for users who may not create products. */
  onCreate?: () => void;
};

export function ProductsTab(props: ProductsTabProps) {
  const { enabled, branchId, items, searchText, onPick } = props;
  const typed = searchText.trim();
  const settled = useDebouncedValue(typed, SEARCH_DELAY_MS);
  const search = useSearchProductVariants({
    query: settled,
    branchId,
    limit: LIMIT,
    enabled,
    listNewestWhenEmpty: true,
  });
  const isNewest = typed === "";
  const isSettling = typed !== settled || search.isPlaceholderData;
  const rows = useMemo(
    () => productPickerRows({ hits: search.data ?? [], items, branchId, isNewest }),
    [search.data, items, branchId, isNewest],
  );
  // The results of the previous search must not look like results for the new text.
  const isWaiting = search.isPending || isSettling;
  return (
    <View className="flex-1 px-4 pt-3 pb-3">
      <View className="flex-1 overflow-hidden rounded-2xl border border-border bg-surface">
        {isWaiting ? (
          <Waiting text={isNewest ? "در حال بارگذاری کالاها..." : "در حال جستجوی کالا..."} />
        ) : search.isError && !search.data ? (
          <ErrorState title="خطا در جستجوی کالا" error={search.error} onRetry={() => void search.refetch()} />
        ) : (
          <FlashList
            data={rows}
            keyExtractor={({ key }) => key}
            getItemType={({ kind }) => kind}
            renderItem={({ item }) =>
              item.kind === "header" ? (
                <Text
                  accessibilityRole="header"
                  className="px-3.5 pt-3.5 pb-1.5 font-medium text-[12px] text-muted-foreground"
                >
                  {item.title}
                </Text>
              ) : (
                <PickerRow row={item} onPress={() => onPick(item)} />
              )
            }
            ListEmptyComponent={<NothingFound {...props} isNewest={isNewest} />}
            ListFooterComponent={search.data?.length === LIMIT ? <OthersBySearch /> : null}
            {...listKeyboard()}
            // If the visible rows stayed in place, a product that was just added would appear out of sight above them.
            maintainVisibleContentPosition={STAYS_AT_TOP}
          />
        )}
      </View>
    </View>
  );
}

function Waiting({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <View
      accessibilityRole="progressbar"
      className="flex-row-reverse items-center justify-center gap-2 py-10"
    >
      <ActivityIndicator size="small" color={colors.accent} />
      <Text className="text-[13px] text-muted-foreground">{text}</Text>
    </View>
  );
}

function NothingFound({ isNewest, isCreating, onCreate }: ProductsTabProps & { isNewest: boolean }) {
  return (
    <View className="items-center gap-3 px-6 py-10">
      <Icon as={PackageSearch} size={ICON_SIZE.xl} color="mutedForeground" />
      <Text className="font-bold text-[15px] text-center">
        {isNewest ? "هنوز کالایی ثبت نشده است" : "نتیجه‌ای پیدا نشد"}
      </Text>
      {onCreate ? (
        <AppButton
          variant="outline"
          icon={Plus}
          label="ساخت محصول جدید"
          loading={isCreating}
          onPress={onCreate}
          className="px-6"
        />
      ) : null}
    </View>
  );
}

function PickerRow({ row, onPress }: { row: ProductRow; onPress: () => void }) {
  const { productName, variantTitle, imageUrl, inventoryQuantity, placed } = row;
  const quantity = placed ? parseNumericInput(placed.line.value) : null;
  const placedText = quantity === null ? NONE : faNumber(quantity);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${placed ? "ویرایش تعداد" : "افزودن"} ${productName}`}
      accessibilityValue={spokenValue("", variantTitle, placed && placedText, stockText(inventoryQuantity))}
      onPress={onPress}
      className="flex-row-reverse items-center gap-3 px-3.5 py-2.5 active:bg-surface-secondary"
    >
      <ProductThumbnail uri={imageUrl} className="size-12" />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={2} className="font-medium">
          {productName}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {variantTitle}
        </Text>
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {stockText(inventoryQuantity)}
        </Text>
      </View>
      {placed ? (
        <View className="flex-row-reverse items-center gap-1 rounded-full bg-accent-soft px-2.5 py-1">
          <Icon as={Check} size={ICON_SIZE.xs} color="accentSoftForeground" />
          <Text className="font-num-medium text-[12px] text-accent-soft-foreground">{placedText}</Text>
        </View>
      ) : (
        <Icon as={Plus} color="accent" />
      )}
    </Pressable>
  );
}

const STAYS_AT_TOP = { disabled: true };
