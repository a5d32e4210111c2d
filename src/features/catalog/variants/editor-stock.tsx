import { useRouter } from "expo-router";
import { type RefObject, useEffect, useEffectEvent } from "react";
import { ActivityIndicator, View } from "react-native";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { isOperationalBranchIdValid } from "@/records/branches/operational-branch";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import type { OperationalBranch } from "@/records/branches/use-operational-branch";
import { AlertLine } from "@/ui/alert-line";
import { RecordChoiceChips } from "@/ui/form/record-choice-chips";
import { LockedNote } from "@/ui/locked-note";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { type ProductFieldAccess, STOCK_LOCKED_NOTE } from "../product-form/field-access";
import { InventoryInput } from "../product-form/inventory-input";
import { MinStockField, type MinStockHandle } from "../product-form/min-stock-field";
import { StockFailure } from "../product-form/stock-failure";
import { hydrateVariantInventoryRow, setVariantInventoryQuantity } from "../product-form/variant-drafts";
import type { EditorForm } from "./editor-form";
import { useVariantStock } from "./use-variant-stock";

type EditorStockProps = {
  minStockRef: RefObject<MinStockHandle | null>;
  form: EditorForm;
  onChange: (change: (form: EditorForm) => Partial<EditorForm>) => void;
  branch: OperationalBranch;
  productId?: number;
  /** Undefined for a variant that is not saved yet, whose stock starts at 0. */
  variantId?: number;
  isReadOnly: boolean;
  fieldAccess: ProductFieldAccess;
  unitLabel?: string;
  unitType?: UnitType;
  baseUnitLabel?: string;
  allowInfiniteInventory: boolean;
};

export function EditorStock({
  minStockRef,
  form,
  onChange,
  branch,
  productId,
  variantId,
  isReadOnly,
  fieldAccess,
  unitLabel,
  unitType,
  baseUnitLabel,
  allowInfiniteInventory,
}: EditorStockProps) {
  const router = useRouter();
  const { colors } = useTheme();
  const { branches, state, branchId } = branch;
  const { rows, infiniteInventory } = form;
  const stock = useVariantStock({ productId, variantId, branchId, enabled: !isReadOnly });
  const row = rows.find((one) => one.branchId === branchId);
  const isKnown = variantId === undefined || Number.isFinite(row?.baseline);
  const lostRows = rows.filter((one) => !isOperationalBranchIdValid(branches, one.branchId));

  const takeStock = useEffectEvent((id: number, quantity: number) =>
    onChange((held) => ({ rows: hydrateVariantInventoryRow(held.rows, id, quantity) })),
  );
  const current = stock.isFetching ? undefined : stock.data?.quantity;
  useEffect(() => {
    if (branchId !== null && current !== undefined) takeStock(branchId, current);
  }, [current, branchId]);

  const setQuantity = (quantity: number | undefined) => {
    if (branchId === null) return;
    onChange((held) => ({ rows: setVariantInventoryQuantity(held.rows, branchId, quantity) }));
  };

  return (
    <View className="gap-3">
      {!infiniteInventory && state !== "ready" ? (
        <OperationalBranchNotice
          state={state}
          onRetry={branch.retryBranches}
          onCreateBranch={() => router.push("/branch")}
        />
      ) : null}
      {!infiniteInventory && branches.length > 1 ? (
        <>
          <RecordChoiceChips
            accessibilityLabel="شعبه موجودی"
            options={branches.map(({ id, name }) => ({ value: id, label: name }))}
            value={branchId}
            onChange={async (id) => {
              if ((await minStockRef.current?.save()) !== false) onChange(() => ({ branchId: id }));
            }}
          />
          {branchId === null ? (
            <Text className="text-[12px] text-muted-foreground">
              برای دیدن و ثبت موجودی، شعبه را انتخاب کنید.
            </Text>
          ) : null}
        </>
      ) : null}
      <InventoryInput
        key={branchId}
        allowZero
        accessibilityLabel="موجودی تنوع"
        unitLabel={unitLabel}
        unitType={unitType}
        value={row?.quantity}
        editable={!isReadOnly && fieldAccess.stock && branchId !== null && isKnown}
        onChangeValue={setQuantity}
        onClear={() => setQuantity(undefined)}
        infiniteInventory={infiniteInventory}
        allowInfiniteInventory={allowInfiniteInventory && !isReadOnly}
        infiniteInventoryAccessibilityLabel="موجودی نامحدود تنوع"
        onInfiniteInventoryChange={(isOn) => onChange(() => ({ infiniteInventory: isOn }))}
      />
      {fieldAccess.stock ? null : <LockedNote text={STOCK_LOCKED_NOTE} />}
      {stock.isLoading ? (
        <ActivityIndicator accessibilityLabel="در حال دریافت موجودی" color={colors.accent} />
      ) : null}
      <StockFailure query={stock} />
      {state === "ready" && lostRows.length > 0 && !infiniteInventory && !isReadOnly ? (
        <View className="flex-row-reverse items-center justify-between">
          <AlertLine className="flex-1" text="موجودی برای شعبه‌ای ثبت شده که دیگر نیست." />
          <TextLink
            label="حذف آن"
            accessibilityLabel="حذف موجودی شعبهٔ ناموجود"
            onPress={() => onChange((held) => ({ rows: held.rows.filter((one) => !lostRows.includes(one)) }))}
          />
        </View>
      ) : null}
      {infiniteInventory || branchId === null ? null : (
        <MinStockField
          ref={minStockRef}
          productId={variantId === undefined ? undefined : productId}
          variantId={variantId}
          branchId={branchId}
          storedMinStock={stock.data?.minStock}
          baseUnitLabel={baseUnitLabel}
          disabled={isReadOnly || !fieldAccess.limits}
        />
      )}
    </View>
  );
}
