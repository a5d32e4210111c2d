/*
 * A bottom sheet for the stock of a product or variant: quantity, unlimited stock, branch and
 * minimum stock. The first three belong to the parent and are passed up at each change, while a
 * typed minimum stock stays inside its field and is saved through a ref. Both the confirm button
 * and a change of branch save it first and go on only if that did not fail. Notices about the
 * branch and the manufacturer's inventory appear when their states call for them.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { type RefObject, useRef, useState } from "react";
import { ActivityIndicator, View } from "react-native";
import type { UnitType } from "@/domain/catalog/unit-labels";
import type { OperationalBranchState } from "@/records/branches/operational-branch";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { cn } from "@/ui/cn";
import { PopoverSelect } from "@/ui/form/select-popover";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { FULL_PRODUCT_FIELD_ACCESS, type ProductFieldAccess, STOCK_LOCKED_NOTE } from "./field-access";
import { InventoryInput } from "./inventory-input";
import { useInventoryMinStock } from "./inventory-limits";
import {
  ManufacturerInventoryModuleNotice,
  type ManufacturerInventoryState,
} from "./manufacturer-inventory-notice";
import { MinStockField, type MinStockHandle } from "./min-stock-field";
import { StockFailure } from "./stock-failure";

type Branch = { id: number; name: string };

type InventoryBottomSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  /**
   * The product's or variant's total stock in the chosen branch. While it is unknown (undefined), the input is
   * disabled, so that the user does not overwrite a number that they cannot see.
   */
  quantity: number | undefined;
  /**
   * Used for the loading spinner and the failure message. The number itself comes in through
   * `quantity`.
   */
  stockQuery: Pick<UseQueryResult, "isLoading" | "isError" | "error" | "refetch">;
  /**
   * Emptying the input calls this with 0.
   */
  onQuantityChange: (quantity: number) => void;
  branches: readonly Branch[];
  /** Null until a branch is chosen. */
  branchId: number | null;
  /**
   * Called only after the minimum stock of the previous branch is saved.
   */
  onBranchChange: (branchId: number) => void;
  /**
   * Anything but "ready" disables the quantity input and hides the branch selector. A notice takes
   * their place in explaining why, unless the stock is unlimited.
   */
  branchState: OperationalBranchState;
  onRetryBranches: () => void;
  onCreateBranch: () => void;
  infiniteInventory: boolean;
  allowInfiniteInventory: boolean;
  onInfiniteInventoryChange?: (isInfinite: boolean) => void;
  /**
   * The manufacturer's notice needs this and both callbacks below. If one of the three is missing,
   * it is left out.
   */
  manufacturerInventoryState?: ManufacturerInventoryState;
  onOpenManufacturerInventorySettings?: () => void;
  onRetryManufacturerInventory?: () => void;
  unitLabel?: string;
  unitType?: UnitType | null;
  /**
   * Passed to the minimum stock field, whereas the quantity input displays `unitLabel`.
   */
  baseUnitLabel?: string;
  /** Missing for a product that is not saved yet, which has no minimum stock. */
  productId?: number;
  variantId?: number;
  /**
   * `stock` governs the quantity input and `limits` the minimum stock field. If missing, full
   * access is assumed.
   */
  fieldAccess?: ProductFieldAccess;
  /**
   * Called by the confirm button once the minimum stock is saved. If undefined, the sheet closes at that point, because
   * the parent already has the typed stock, or the user may not change the stock.
   */
  onConfirm?: () => void;
  confirmLabel?: string;
  confirmDisabled?: boolean;
};

/**
 * Owns the ref to the minimum stock field, because the confirm button out here and the branch
 * selector inside `StockFields` both have to save through it.
 */
export function InventoryBottomSheet(props: InventoryBottomSheetProps) {
  const { isOpen, onOpenChange, onConfirm, confirmLabel = "تایید", confirmDisabled = false } = props;
  const { branchId, infiniteInventory, allowInfiniteInventory } = props;
  // Lives as long as this component is mounted, so closing the sheet does not by itself bring the
  // notice back.
  const [isNoticeDismissed, setIsNoticeDismissed] = useState(false);
  // An unlimited flag counts only where unlimited stock is allowed. Otherwise the sheet still asks
  // for a branch and offers the minimum stock.
  const isInfinite = infiniteInventory && allowInfiniteInventory;
  const close = () => onOpenChange(false);
  // Null while the minimum stock field is not displayed, that is, with unlimited stock or no
  // chosen branch.
  const minStock = useRef<MinStockHandle>(null);
  const confirm = async () => {
    // Only an explicit `false` stops here and leaves the sheet open. Without a minimum stock field
    // the optional call gives undefined, which counts as success, so the sheet confirms at once.
    if ((await minStock.current?.save()) !== false) (onConfirm ?? close)();
  };
  // The confirm button needs a branch unless the stock is unlimited: with `branchId` null it is
  // disabled even if `confirmDisabled` is false.
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      // For a saved product, closing the sheet discards a typed minimum stock, because that is not part of the form.
      savesTyping={!onConfirm && props.productId === undefined}
      title="موجودی"
      primaryLabel={confirmLabel}
      primaryDisabled={confirmDisabled || (!isInfinite && branchId === null)}
      onPrimaryPress={confirm}
    >
      <StockFields {...props} minStockRef={minStock} isInfinite={isInfinite} />
      {isNoticeDismissed ? null : (
        <ManufacturerNotice {...props} onDismiss={() => setIsNoticeDismissed(true)} />
      )}
    </AppSheet>
  );
}

type StockFieldsProps = InventoryBottomSheetProps & {
  minStockRef: RefObject<MinStockHandle | null>;
  isInfinite: boolean;
};

/**
 * Displays the inputs that fit the current state. The branch selector appears only with at least
 * two branches, since with one there is nothing to choose, and the minimum stock needs a chosen
 * branch.
 */
function StockFields({
  isOpen,
  quantity,
  stockQuery,
  onQuantityChange,
  branches,
  branchId,
  onBranchChange,
  branchState,
  onRetryBranches,
  onCreateBranch,
  infiniteInventory,
  allowInfiniteInventory,
  onInfiniteInventoryChange,
  unitLabel,
  unitType,
  baseUnitLabel,
  productId,
  variantId,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
  minStockRef,
  isInfinite,
}: StockFieldsProps) {
  const { colors } = useTheme();
  // A null branch becomes undefined here, which keeps the query below idle until a branch is
  // chosen.
  const target = { productId, variantId, branchId: branchId ?? undefined };
  // Loads only while the sheet is open. The field receives undefined while there is no data yet
  // and null after an error, so the two cases can be told apart.
  const minStock = useInventoryMinStock({ ...target, enabled: isOpen });
  const isReady = branchState === "ready";
  return (
    <>
      <View className="gap-2 rounded-2xl border border-border bg-surface p-4">
        <InventoryInput
          value={quantity}
          onChangeValue={onQuantityChange}
          onClear={() => onQuantityChange(0)}
          editable={isReady && fieldAccess.stock && quantity !== undefined}
          unitLabel={unitLabel}
          unitType={unitType}
          allowInfiniteInventory={allowInfiniteInventory}
          infiniteInventory={infiniteInventory}
          onInfiniteInventoryChange={onInfiniteInventoryChange}
          infiniteInventoryAccessibilityLabel="موجودی نامحدود محصول"
        />
        {fieldAccess.stock ? null : <LockedNote text={STOCK_LOCKED_NOTE} />}
        {stockQuery.isLoading ? (
          <ActivityIndicator
            accessibilityLabel="در حال دریافت موجودی"
            color={colors.accent}
            className="absolute inset-x-0 top-4 h-12"
          />
        ) : null}
        <StockFailure query={stockQuery} />
      </View>
      {isInfinite || branchState === "ready" ? null : (
        <OperationalBranchNotice
          state={branchState}
          onRetry={onRetryBranches}
          onCreateBranch={onCreateBranch}
        />
      )}
      {!isInfinite && isReady && branches.length > 1 ? (
        <View className="gap-1.5">
          <Text className="font-medium text-[13px] text-muted-foreground">شعبه</Text>
          <BranchSelect
            branches={branches}
            branchId={branchId}
            onChange={async (id) => {
              // The save must come before the change, while the field still belongs to the old
              // branch. If it returns `false`, the old branch stays selected and the typed value
              // is not lost.
              if ((await minStockRef.current?.save()) !== false) onBranchChange(id);
            }}
          />
          {branchId === null ? (
            <Text className="text-[12px] text-muted-foreground">برای ثبت موجودی، شعبه را انتخاب کنید.</Text>
          ) : null}
        </View>
      ) : null}
      {!isInfinite && branchId !== null ? (
        <MinStockField
          ref={minStockRef}
          {...target}
          branchId={branchId}
          baseUnitLabel={baseUnitLabel}
          disabled={!fieldAccess.limits}
          storedMinStock={minStock.isError ? null : minStock.data}
        />
      ) : null}
    </>
  );
}

type BranchSelectProps = {
  branches: readonly Branch[];
  branchId: number | null;
  onChange: (branchId: number) => void;
};

/**
 * The popover works with string values, so ids are converted on the way in and back: branch 12
 * becomes "12" as an option and 12 again in `onChange`.
 */
function BranchSelect({ branches, branchId, onChange }: BranchSelectProps) {
  const boxStyle = useSheetNumberStyle();
  const options = branches.map(({ id, name }) => ({ value: String(id), label: name }));
  // With no branch chosen, the value is the string "null", which matches no id, so the prompt to
  // choose a branch is displayed. The same happens for an id that is not in the list.
  const label = options.find(({ value }) => value === String(branchId))?.label ?? "انتخاب شعبه";
  return (
    <PopoverSelect
      options={options}
      value={String(branchId)}
      onChange={(id) => onChange(Number(id))}
      placement="top"
      width={280}
      accessibilityLabel={`شعبه: ${label}`}
      className="flex-row-reverse items-center justify-between active:opacity-70"
      style={boxStyle}
    >
      <Text numberOfLines={1} className={cn("flex-1", !branchId && "text-muted-foreground")}>
        {label}
      </Text>
      <Icon as={ChevronDown} size={ICON_SIZE.sm} color="mutedForeground" />
    </PopoverSelect>
  );
}

/**
 * Renames the sheet's long prop names to the short ones that the notice takes.
 */
function ManufacturerNotice({
  manufacturerInventoryState: state,
  onOpenManufacturerInventorySettings: onOpenSettings,
  onRetryManufacturerInventory: onRetry,
  onDismiss,
}: InventoryBottomSheetProps & { onDismiss: () => void }) {
  // Both callbacks are required, so that the notice has no button without an effect.
  if (!state || !onOpenSettings || !onRetry) return null;
  return <ManufacturerInventoryModuleNotice {...{ state, onOpenSettings, onRetry, onDismiss }} />;
}
