import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import Sparkles from "lucide-react-native/icons/sparkles";
import { useRef } from "react";
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { EmptyState } from "@/ui/list/empty-state";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { Text } from "@/ui/text";
import { ChangeGroup, ChangeRow, SelectAllRow } from "./change-list";
import type { MagicReviewRow } from "./review/types";
import {
  type ProductMagicLookupSource,
  ProductMagicLookupSourceBlock,
  type ProductMagicWebSource,
  ProductMagicWebSourcesBlock,
} from "./source-blocks";

type ProductMagicReviewSheetProps = {
  isOpen: boolean;
  onOpenChange: (open: boolean) => void;
  rows: readonly MagicReviewRow[];
  selectedIds: readonly string[];
  onSelectionChange: (ids: string[]) => void;
  onApply: () => void;
  /** Why the changes cannot be applied. */
  errors?: readonly string[];
  busy?: boolean;
  source?: ProductMagicLookupSource;
  webSources?: readonly ProductMagicWebSource[];
};

/** Lists the proposed changes to the product. The parent stores the selection and applies the selected changes. */
export function ProductMagicReviewSheet({
  isOpen,
  onOpenChange,
  rows,
  selectedIds,
  onSelectionChange,
  onApply,
  errors = [],
  busy = false,
  source,
  webSources,
}: ProductMagicReviewSheetProps) {
  const scroller = useRef<BottomSheetScrollViewMethods>(null);
  const count = rows.filter(({ id }) => selectedIds.includes(id)).length;
  const groups = groupRows(rows);
  const toggle = (id: string) =>
    onSelectionChange(
      selectedIds.includes(id) ? selectedIds.filter((one) => one !== id) : [...selectedIds, id],
    );
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={() => onOpenChange(false)}
      title="تأیید اطلاعات محصول"
      showBorder
      // The sheet opens when the proposals arrive, and the user may be typing in the form.
      keepsKeyboard
      primaryLabel={busy ? "در حال بررسی" : "اعمال"}
      primaryAccessibilityLabel={`اعمال ${faNumber(count)} تغییر انتخاب‌شده`}
      primaryDisabled={busy || count === 0}
      onPrimaryPress={() => {
        // Scrolls to the top, where any errors will be shown.
        scroller.current?.scrollTo({ y: 0 });
        onApply();
      }}
      scrolls={false}
    >
      <SheetBody ref={scroller}>
        {errors.length > 0 ? <ErrorBox errors={errors} /> : null}
        {source ? <ProductMagicLookupSourceBlock key={source.id} source={source} /> : null}
        {webSources ? <ProductMagicWebSourcesBlock sources={webSources} /> : null}
        {rows.length > 0 ? (
          <Text className="text-[13px] text-muted-foreground">
            موارد انتخاب‌شده جایگزین اطلاعات فعلی می‌شوند.
          </Text>
        ) : (
          <EmptyState
            icon={Sparkles}
            title="تغییر تازه‌ای پیشنهاد نشد"
            message="اطلاعات بیشتری وارد کنید یا تغییر دلخواهتان را بگویید."
          />
        )}
        {rows.length > 1 ? (
          <SelectAllRow
            selected={count}
            total={rows.length}
            disabled={busy}
            onPress={() => onSelectionChange(count === rows.length ? [] : rows.map(({ id }) => id))}
          />
        ) : null}
        {groups.map(({ key, rows: [first, ...others] }) => (
          <ChangeGroup
            key={key}
            title={groups.length > 1 || first.variantId || first.imageId ? first.group : undefined}
          >
            {[first, ...others].map((row) => (
              <ChangeRow
                key={row.id}
                {...row}
                tone={row.destructive ? "danger" : row.money ? "money" : undefined}
                companions={rows.filter(({ id }) => row.requires.includes(id)).map(({ label }) => label)}
                isSelected={selectedIds.includes(row.id)}
                disabled={busy}
                onPress={() => toggle(row.id)}
              />
            ))}
          </ChangeGroup>
        ))}
      </SheetBody>
    </AppSheet>
  );
}

function ErrorBox({ errors }: { errors: readonly string[] }) {
  return (
    <View
      accessibilityLiveRegion="polite"
      className="gap-1 rounded-xl border border-warning/40 bg-warning/15 p-3"
    >
      <Text className="font-medium text-warning-text">نیاز به بررسی</Text>
      <Text selectable className="text-[13px]">
        {errors.join("\n")}
      </Text>
    </View>
  );
}

type RowGroup = { key: string; rows: MagicReviewRow[] };

/** Makes one group for each variant and each image, and groups the other rows by their `group`. */
function groupRows(rows: readonly MagicReviewRow[]): RowGroup[] {
  const groups = new Map<string, MagicReviewRow[]>();
  for (const row of rows) {
    const { variantId, imageId, group } = row;
    const key = variantId ? `variant:${variantId}` : imageId ? `image:${imageId}` : group;
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return [...groups].map(([key, members]) => ({ key, rows: members }));
}
