/*
 * Shows one of two lists of inventory documents, with a switch between them for users who may see
 * the older ones. The chosen view, the search text and the filters belong to the parent, which
 * learns of changes through callbacks; nothing is stored here. The view to render is derived from
 * the requested one and the user's permissions, and both the switch and the choice of list follow
 * that derived value.
 */
import { Pressable, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import type { InventoryDocumentView } from "./inventory-section";
import { LegacyInventoryDocumentList } from "./older/document-list";
import { StockDocumentList } from "./stock/stock-document-list";

const VIEWS: { value: InventoryDocumentView; label: string }[] = [
  { value: "stock", label: "اسناد انبار" },
  { value: "legacy", label: "رسیدها و اسناد قدیم" },
];

type PurchaseOrderListProps = {
  view: InventoryDocumentView;
  onViewChange: (view: InventoryDocumentView) => void;
  searchQuery: string;
  showFilters: boolean;
  /**
   * `type`, `status` and `onFiltersChange` reach only the older list; the stock list gets just the
   * search text and `showFilters`.
   */
  type?: InventoryDocumentType;
  status?: InventoryDocumentStatus;
  onFiltersChange: (filters: { type?: InventoryDocumentType; status?: InventoryDocumentStatus }) => void;
};

/** Lists either the shop's stock documents, or its goods receipts and older documents. */
export function PurchaseOrderList({ view, onViewChange, ...list }: PurchaseOrderListProps) {
  const { unknown, can } = usePermissions();
  // Permissions that are `unknown` count as granted, so that the older documents are not hidden
  // from someone who may see them.
  const seesOlder = unknown || can("inventory.documents");
  // Without the permission, a requested "legacy" view falls back to "stock". The parent is not
  // told, so its own value stays "legacy" and takes effect again if the permission appears.
  const shown = seesOlder ? view : "stock";
  return (
    <View className="flex-1">
      {seesOlder ? <ViewSwitch shown={shown} onChange={onViewChange} /> : null}
      {shown === "stock" ? (
        <StockDocumentList searchQuery={list.searchQuery} showFilters={list.showFilters} />
      ) : (
        <LegacyInventoryDocumentList {...list} />
      )}
    </View>
  );
}

type ViewSwitchProps = { shown: InventoryDocumentView; onChange: (view: InventoryDocumentView) => void };

/**
 * The highlight follows `shown`, so it moves only after the parent has passed down the new view.
 */
function ViewSwitch({ shown, onChange }: ViewSwitchProps) {
  return (
    <View
      accessibilityRole="tablist"
      className="mx-4 mt-3 min-h-11 flex-row-reverse gap-1 rounded-xl border border-border bg-surface p-1"
    >
      {VIEWS.map(({ value, label }) => {
        const isShown = value === shown;
        return (
          <Pressable
            key={value}
            accessibilityRole="tab"
            aria-selected={isShown}
            hitSlop={4}
            onPress={withSelection(() => onChange(value))}
            className={cn("flex-1 items-center justify-center rounded-lg px-2", isShown && "bg-background")}
          >
            <Text
              numberOfLines={1}
              className={cn("text-[13px]", isShown ? "font-medium text-accent" : "text-muted-foreground")}
            >
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}
