/*
 * Renders one variant as a card in which its price, and in simple cases its stock, can be changed
 * in place. The card keeps no draft of its own: each edit goes out through `onChange` as a full
 * copy of the variant, and the new value shows once the parent passes that copy back. What
 * `useVariantBranch` reports about the variant's branches decides whether stock appears as an
 * input, as a list of branch lines or as a notice. Read-only state and field access are folded
 * into two flags, which the inputs use for `editable` and the setters check again.
 */
import { useRouter } from "expo-router";
import Trash2 from "lucide-react-native/icons/trash-2";
import { Pressable, View } from "react-native";
import type { UnitType } from "@/domain/catalog/unit-labels";
import { faNumber } from "@/domain/text/fa-number";
import { useMoneyDisplay } from "@/money/money-display";
import { MoneyField } from "@/money/money-field";
import { OperationalBranchNotice } from "@/records/branches/operational-branch-notice";
import { AlertLine } from "@/ui/alert-line";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useSheetNumberStyle } from "@/ui/sheet/sheet";
import { SheetInput } from "@/ui/sheet/sheet-input";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { FULL_PRODUCT_FIELD_ACCESS, type ProductFieldAccess } from "../product-form/field-access";
import { InventoryInput } from "../product-form/inventory-input";
import { percentLabel } from "../product-form/percent-badge";
import { setVariantInventoryQuantity, type VariantDraft } from "../product-form/variant-drafts";
import { InactiveMark } from "./inactive-mark";
import { useVariantBranch } from "./use-variant-branch";

type VariantPricingCardProps = {
  variant: VariantDraft;
  currencyCode: string;
  /**
   * Handed straight to the price field, so the parent hears of unusable price text even though no
   * `onChange` carries it.
   */
  onMoneyInvalidChange?: (isInvalid: boolean) => void;
  unitLabel?: string;
  unitType?: UnitType;
  /**
   * Offers the infinite switch inside the stock input. A read-only variant doesn't get the switch
   * even when this is true.
   */
  allowInfiniteInventory?: boolean;
  fieldAccess?: ProductFieldAccess;
  /**
   * Receives the whole variant, not a patch, so the parent can replace its entry as it is.
   */
  onChange: (variant: VariantDraft) => void;
  onEdit: () => void;
  onDelete: () => void;
};

/**
 * Edits a variant's price and stock. If the shop has several branches, or the current stock is not known, the stock is
 * edited in the variant editor.
 */
export function VariantPricingCard({
  variant,
  currencyCode,
  onMoneyInvalidChange,
  unitLabel,
  unitType,
  allowInfiniteInventory = false,
  fieldAccess = FULL_PRODUCT_FIELD_ACCESS,
  onChange,
  onEdit,
  onDelete,
}: VariantPricingCardProps) {
  const router = useRouter();
  const { colors } = useTheme();
  const numberStyle = useSheetNumberStyle();
  const { labelOf } = useMoneyDisplay();
  const branch = useVariantBranch(variant);
  const { title, discountPercent = 0 } = variant;
  // Both flags are optional on a draft, and a missing one counts as false.
  const { readOnly: isReadOnly = false, infiniteInventory: isInfinite = false } = variant;
  // A single branch needs no choice, so only two or more count as having branches here.
  const hasBranches = branch.branches.length > 1;
  // Infinite stock keeps the input on screen even with several branches, because the switch that
  // turns it off sits there. With three branches and the switch on, the input shows; once it is
  // off, the branch lines take its place.
  const hasInlineStock = isInfinite || (!hasBranches && !branch.needsEditor);
  // A variant's own read-only flag wins over the field access, so full access still can't reprice
  // a read-only variant.
  const mayPrice = !isReadOnly && fieldAccess.price;
  // Infinite stock has no number to edit, and a variant that needs the editor must not be given a
  // number here. Either one locks the quantity while the price may stay open.
  const mayStock = !isReadOnly && fieldAccess.stock && !isInfinite && branch.isUsable && !branch.needsEditor;

  const setPrice = (price: number | undefined) => {
    // `priceCleared` tells a price that was emptied on purpose from one that was never set.
    // Clearing sends `undefined` with true, while a typed 0 is a real price and sends false.
    if (mayPrice) onChange({ ...variant, price, priceCleared: price === undefined });
  };
  // Writes the quantity twice, in the variant's own inventory fields and in its row among the
  // branch inventories. Both must change in one `onChange`, or the two would disagree about the
  // same branch.
  const setQuantity = (quantity: number | undefined) => {
    const { branchId, row, rows } = branch;
    // The type check also narrows `branchId` for the calls below. Without a known branch there is
    // no row to write to, so the edit is dropped.
    if (!mayStock || typeof branchId !== "number") return;
    onChange({
      ...variant,
      inventoryBranchId: branchId,
      inventoryQuantity: quantity,
      inventoryBaseline: row?.baseline,
      branchInventories: setVariantInventoryQuantity(rows, branchId, quantity),
    });
  };

  return (
    <View className="gap-3 rounded-2xl border border-border bg-surface p-4">
      <View className="flex-row-reverse items-center gap-2">
        <View className="flex-1 flex-row-reverse items-center gap-2">
          <Text numberOfLines={2} className="shrink font-medium">
            {title}
          </Text>
          {variant.active ? null : <InactiveMark />}
        </View>
        {isReadOnly ? null : (
          <>
            <TextLink
              className="px-2"
              label={branch.needsEditor && !isInfinite ? "ویرایش موجودی" : "جزئیات"}
              accessibilityLabel={`جزئیات ${title}`}
              onPress={onEdit}
            />
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`حذف ${title}`}
              onPress={onDelete}
              className="size-10 items-center justify-center rounded-xl active:opacity-70"
            >
              <Icon as={Trash2} size={ICON_SIZE.sm} color="danger" />
            </Pressable>
          </>
        )}
      </View>

      <View className="gap-1.5">
        <FieldName
          text={discountPercent > 0 ? `قیمت پیش از ${percentLabel(discountPercent)} تخفیف` : "قیمت"}
        />
        <MoneyField
          InputComponent={SheetInput}
          currencyCode={currencyCode}
          showSellableHint
          allowZero
          placeholder="قیمت"
          accessibilityLabel={`قیمت ${title} به ${labelOf(currencyCode)}`}
          value={variant.price}
          editable={mayPrice}
          onChangeValue={setPrice}
          onClear={() => setPrice(undefined)}
          onInvalidChange={onMoneyInvalidChange}
          style={{ ...numberStyle, color: colors.moneyIn }}
        />
      </View>

      {hasInlineStock ? (
        <View className="gap-1.5">
          <FieldName text="موجودی" />
          <InventoryInput
            key={branch.branchId ?? 0}
            allowZero
            accessibilityLabel={`موجودی ${title}`}
            unitLabel={unitLabel}
            unitType={unitType}
            value={branch.row?.quantity}
            editable={mayStock}
            onChangeValue={setQuantity}
            onClear={() => setQuantity(undefined)}
            infiniteInventory={isInfinite}
            allowInfiniteInventory={allowInfiniteInventory && !isReadOnly}
            infiniteInventoryAccessibilityLabel={`موجودی نامحدود ${title}`}
            onInfiniteInventoryChange={(infiniteInventory) => onChange({ ...variant, infiniteInventory })}
          />
        </View>
      ) : null}

      {!isInfinite && !isReadOnly && branch.state !== "ready" ? (
        <OperationalBranchNotice
          state={branch.state}
          onRetry={branch.retryBranches}
          onCreateBranch={() => router.push("/branch")}
        />
      ) : null}
      {!isInfinite && branch.state === "ready" && hasBranches ? (
        <BranchLines
          {...branch}
          title={title}
          unitLabel={unitLabel}
          onEdit={isReadOnly ? undefined : onEdit}
        />
      ) : null}
      {!isInfinite && !isReadOnly && branch.state === "ready" && hasUnknownBranch(branch) ? (
        <AlertLine text="شعبهٔ موجودی در دسترس نیست؛ جزئیات را بررسی کنید." />
      ) : null}
      {isReadOnly ? <Text className="text-[12px] text-muted-foreground">فقط مشاهده</Text> : null}
    </View>
  );
}

const FieldName = ({ text }: { text: string }) => (
  <Text className="text-[13px] text-muted-foreground">{text}</Text>
);

type Branches = Pick<ReturnType<typeof useVariantBranch>, "branches" | "rows">;

/**
 * True when some row points to a branch that isn't in the list. Rows for 1 and 9 against branches
 * 1 and 2 give true because of 9; no rows at all give false.
 */
const hasUnknownBranch = ({ branches, rows }: Branches) =>
  rows.some((row) => !branches.some((one) => one.id === row.branchId));

type BranchLinesProps = Branches & { title: string; unitLabel?: string; onEdit?: () => void };

/**
 * Lists the stock per branch, read only, with a link to the editor when `onEdit` is given. The
 * card leaves `onEdit` out for a read-only variant, which removes the link but keeps the numbers.
 */
function BranchLines({ branches, rows, title, unitLabel, onEdit }: BranchLinesProps) {
  // The loose comparison drops both null and undefined but keeps 0, so a branch that has run out
  // is still listed.
  const stocked = rows.filter((row) => row.quantity != null);
  // With neither numbers nor a link there would be an empty box that still takes up a gap in the
  // card.
  if (stocked.length === 0 && !onEdit) return null;
  return (
    <View className="gap-1">
      {stocked.map(({ branchId, quantity }) => (
        <Text key={branchId} className="font-num text-[13px] text-muted-foreground">
          {branches.find((one) => one.id === branchId)?.name ?? "شعبه نامعتبر"}
          {": "}
          {quantity == null ? null : faNumber(quantity)}
          {unitLabel ? ` ${unitLabel}` : ""}
        </Text>
      ))}
      {onEdit ? (
        <TextLink
          className="self-end px-0"
          label="ویرایش موجودی شعب"
          accessibilityLabel={`موجودی شعب ${title}`}
          onPress={onEdit}
        />
      ) : null}
    </View>
  );
}
