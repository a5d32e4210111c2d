/*
 * Shows a product's prices and stock as rows that open a sheet, for as far as the user's rights
 * allow. A press stores a target, which opens the matching editor; the editor keeps its own draft
 * and saves through `useFigureWrite`, which reports the outcome and refreshes the data that the
 * rows are built from. The selected branch is held in `useBranchChoice` above both rows and sheet,
 * so that they always speak of the same stock.
 */
import { type QueryKey, useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { useProductData } from "@/core/product-data-store";
import { refreshed } from "@/core/refreshed";
import type { NormalizedProduct } from "@/domain/catalog/product-record";
import { formatUnitLabel, resolveUnitTypeKey } from "@/domain/catalog/unit-labels";
import { lowStockKeys } from "@/features/inventory/query-keys";
import { usePriceFormatter } from "@/money/price-formatter";
import { useBranchName } from "@/records/branches/use-branch-name";
import { useOperationalBranch } from "@/records/branches/use-operational-branch";
import { productKeys, showSavedProduct } from "@/records/products/api";
import { useManufacturerInventorySettings } from "@/records/products/manufacturer-inventory";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { accessLinesOf, stockText } from "./access-lines";
import { branchStockKeys, quantityOf, useBranchStock } from "./branch-stock";
import type { ProductFieldAccess } from "./field-access";
import { InventoryBottomSheet } from "./inventory-sheet";
import { type PriceFigures, planPriceWrite, priceFigures } from "./price-plan";
import { PriceBottomSheet } from "./price-sheet";
import { ProductReadOnlySummary } from "./read-only-summary";
import { sent, stockChange } from "./save-steps";
import type { UnitOption } from "./unit-options";
import { useDefaultCurrencyId } from "./use-default-currency-id";
import { useStockChange } from "./use-stock-change";

type ProductAccessSummaryProps = {
  product: NormalizedProduct;
  fieldAccess: ProductFieldAccess;
  /**
   * Allows reading only. Whoever may change stock or its limits sees it without this.
   */
  canSeeStock: boolean;
};

/** Prices and stock, for users who may not edit the whole product. Each change is saved immediately. */
export function ProductAccessSummary({ product, fieldAccess, canSeeStock }: ProductAccessSummaryProps) {
  const { businessCurrencyCode } = usePriceFormatter();
  const manufacturer = useManufacturerInventorySettings();
  // The row whose sheet is open; undefined while it is closed.
  const [priceTarget, setPriceTarget] = useState<PriceTarget>();
  const [stockTarget, setStockTarget] = useState<StockTarget>();
  const stock = useBranchChoice(product.id, canSeeStock || fieldAccess.stock || fieldAccess.limits);

  // Compared with false, so infinite stock is also shown as such while the settings are still
  // missing.
  const lines = accessLinesOf(product, businessCurrencyCode, manufacturer.data?.enabled !== false);
  // A linked product takes its price from a preset, so its price rows cannot be opened until it is
  // detached.
  const isLinked = Boolean(product.presetId) && product.presetDetached !== true;
  const mayPrice = fieldAccess.price || fieldAccess.discount;
  const mayStock = fieldAccess.stock || fieldAccess.limits;
  const branchName = useBranchName(stock.branchId);

  const prices = lines.prices.map(({ variantId, title, row }) => {
    const saved = priceFigures(row);
    // A discount needs a price to apply to, so a user who may only change discounts can open a row
    // only if it has a saved price. With the right to prices, an empty row opens too.
    const isOpen = mayPrice && !isLinked && (fieldAccess.price || saved?.price !== undefined);
    return {
      label: title,
      price: row?.price,
      currencyCode: row?.currency?.code,
      discountPercent: saved?.discountPercent,
      onPress: isOpen ? () => setPriceTarget({ variantId, saved }) : undefined,
    };
  });
  // A row with infinite stock has no figure to change and cannot be pressed. The label leaves out
  // a missing variant title or branch name together with its separator.
  const stockRows = lines.stock.map(({ variantId, title, isInfinite }) => ({
    label: [title ? `موجودی ${title}` : "موجودی", branchName].filter(Boolean).join(" · "),
    value: isInfinite ? "نامحدود" : stockText({ ...stock, quantity: stock.quantityOf(variantId) }),
    onPress: mayStock && !isInfinite ? () => setStockTarget({ variantId }) : undefined,
  }));

  // Both `onClose` handlers compare the target that was closed with the one now open, and clear it
  // only if they are the same object.
  return (
    <>
      <ProductReadOnlySummary
        prices={prices}
        stock={stock.isShown ? stockRows : undefined}
        note={isLinked && mayPrice ? "قیمت این کالا از الگوی تنوع می‌آید و اینجا تغییر نمی‌کند." : undefined}
      />
      <PriceEditor
        productId={product.id}
        target={priceTarget}
        fieldAccess={fieldAccess}
        onClose={(closed) => setPriceTarget((open) => (open === closed ? undefined : open))}
      />
      {stock.isShown ? (
        <StockEditor
          product={product}
          target={stockTarget}
          stock={stock}
          fieldAccess={fieldAccess}
          onClose={(closed) => setStockTarget((open) => (open === closed ? undefined : open))}
        />
      ) : null}
    </>
  );
}

/**
 * Each press creates a new object, so its identity stands for one opening of the sheet, even if
 * the same row is opened twice. `saved` holds the figures at the time of the press, with which the
 * draft is compared.
 */
type PriceTarget = { variantId: number; saved: PriceFigures | undefined };
/**
 * An undefined `variantId` means the stock of the product itself, whereas an undefined target
 * means that no sheet is open.
 */
type StockTarget = { variantId: number | undefined };

/** Provides the selected branch and its stock, which the rows show and the sheet changes. */
function useBranchChoice(productId: number, isShown: boolean) {
  // Only the user's own choice, null until there is one. The branch in use is `branchId` from the
  // hook below.
  const [chosenId, chooseBranch] = useState<number | null>(null);
  const branch = useOperationalBranch(chosenId);
  // Hooks may not be called conditionally, so the product id is left out instead when stock is not
  // shown.
  const query = useBranchStock(isShown ? productId : undefined, branch.branchId);
  const { data: held, isError: hasFailed } = query;
  return {
    ...branch,
    isShown,
    /** Undefined until the branch's stock has loaded. */
    quantityOf: (variantId?: number) => (held ? quantityOf(held, variantId) : undefined),
    hasFailed,
    query,
    chooseBranch,
  };
}

/**
 * Returns a `submit` function that saves one change at a time, shows a toast with the outcome, and after a success
 * waits for the updated values.
 */
function useFigureWrite(productId: number, failedTitle: string, doneTitle: string) {
  const client = useQueryClient();
  return useSubmitOnce(
    async (send: () => Promise<unknown>, onSaved: () => void, staleKeys: readonly QueryKey[] = []) => {
      // Covers only the sending, so that a failing refresh afterwards is not reported as a failed
      // save.
      try {
        await send();
      } catch (error) {
        haptic.error();
        Toast.show({
          type: "error",
          text1: failedTitle,
          text2: getUserFacingErrorMessage(error, failedTitle),
        });
        // The change may have been saved despite the error, so refetch.
        for (const queryKey of [productKeys.detail(productId), posProductKeys.all, ...staleKeys]) {
          // Not awaited: the failure is already reported, and the user can try again without
          // waiting for new data.
          void client.invalidateQueries({ queryKey });
        }
        // Leaves without `onSaved`, so the sheet stays open with what the user entered.
        return;
      }
      haptic.success();
      Toast.show({ type: "success", text1: doneTitle });
      // Closes the sheet before the refresh, while the submission itself lasts until the refresh
      // is done.
      onSaved();
      await refreshed([
        showSavedProduct(client, productId),
        ...staleKeys.map((queryKey) => client.refetchQueries({ queryKey })),
      ]);
    },
  );
}

type PriceEditorProps = {
  productId: number;
  target: PriceTarget | undefined;
  fieldAccess: ProductFieldAccess;
  /** Called with the edited row, so that another row that the user has opened during the save stays open. */
  onClose: (target: PriceTarget | undefined) => void;
};

/**
 * Edits a price and its discount in a draft, and sends only what `planPriceWrite` returns for the
 * difference from the saved figures.
 */
function PriceEditor({ productId, target, fieldAccess, onClose }: PriceEditorProps) {
  // Keeps the target of this render. When it is passed to `submit`, it still names the row that
  // was saved, even if another one is open by then.
  const close = () => onClose(target);
  const defaultCurrencyId = useDefaultCurrencyId();
  const write = useFigureWrite(productId, "ذخیره قیمت انجام نشد", "قیمت ذخیره شد");
  const [draft, setDraft] = useState(NO_PRICE);
  // Merges into the latest draft, so that two changes in a row do not undo each other.
  const change = (fields: Partial<typeof NO_PRICE>) => setDraft((held) => ({ ...held, ...fields }));

  const [seen, setSeen] = useState<PriceTarget>();
  // Fills the draft when a new target arrives. Setting state during rendering makes React render
  // again before it shows anything, so the previous row's figures never appear; `seen` keeps this
  // from repeating. Without a target the draft is left alone.
  if (target && target !== seen) {
    const { price, discountPercent = 0, currencyId } = target.saved ?? {};
    setSeen(target);
    // `priceSet` tells a saved price of 0 from no price, as both give a `price` of 0. A
    // `currencyId` of 0 means that none is known, which `save` refuses.
    setDraft({
      price: price ?? 0,
      priceSet: price !== undefined,
      discountPercent,
      hasDiscount: discountPercent > 0,
      currencyId: currencyId ?? defaultCurrencyId ?? 0,
    });
  }

  const save = () => {
    if (!target) return;
    const { price, priceSet, discountPercent, hasDiscount, currencyId } = draft;
    // A price of 0 counts only if it was entered: typing 0 sends 0, while clearing the field gives
    // undefined. A discount that is switched off becomes 0, although the draft still holds its
    // percentage.
    const wanted = {
      price: priceSet || price > 0 ? price : undefined,
      discountPercent: hasDiscount ? discountPercent : 0,
    };
    const plan = planPriceWrite(wanted, target.saved, fieldAccess);
    const problem = "error" in plan && plan.error ? plan.error : undefined;
    // Comes before the check of the currency, so that a sheet without changes closes even if no
    // currency is selected.
    if (!problem && !plan.write) return close();
    if (problem || !currencyId) {
      haptic.warning();
      Toast.show({ type: "error", text1: problem ?? "ارز قیمت را انتخاب کنید" });
      return;
    }
    const path = api.v0.products.variants({ variantId: target.variantId }).price;
    // `close` runs only after a success; a failure leaves the sheet open.
    void write.submit(() => sent(path.put({ currencyId, ...plan.write })), close);
  };

  // The sheet is opened by `target` alone, so `onOpenChange` is always treated as closing. The
  // currency can be chosen only while the saved figures have none.
  return (
    <PriceBottomSheet
      isOpen={target !== undefined}
      onOpenChange={close}
      {...draft}
      onPriceChange={(price) => change({ price, priceSet: true })}
      onPriceClear={() => change({ price: 0, priceSet: false })}
      onDiscountChange={(discountPercent) => change({ discountPercent })}
      onHasDiscountChange={(hasDiscount) => change({ hasDiscount })}
      onCurrencyIdChange={(currencyId) => change({ currencyId })}
      currencyLocked={target?.saved?.currencyId !== undefined}
      priceEditable={fieldAccess.price}
      discountEditable={fieldAccess.discount}
      confirmLabel="ذخیره"
      confirmBusy={write.isSubmitting}
      onConfirm={save}
    />
  );
}

/**
 * May stand below its use, because it is read only when the component renders, after the whole
 * module has run.
 */
const NO_PRICE = { price: 0, priceSet: false, discountPercent: 0, hasDiscount: false, currencyId: 0 };

type StockEditorProps = {
  product: NormalizedProduct;
  target: StockTarget | undefined;
  /**
   * The same object that the rows read, so choosing another branch in the sheet changes the rows
   * as well.
   */
  stock: ReturnType<typeof useBranchChoice>;
  fieldAccess: ProductFieldAccess;
  /**
   * Called with the edited row, for the same reason as in `PriceEditorProps`.
   */
  onClose: (target: StockTarget | undefined) => void;
};

/**
 * Edits the stock of one variant, or of the product, in the selected branch. The sheet shows the
 * loaded quantity until the user types another.
 */
function StockEditor({ product, target, stock, fieldAccess, onClose }: StockEditorProps) {
  const close = () => onClose(target);
  const router = useRouter();
  const { getUnitById } = useProductData();
  const unit = getUnitById(product.unit?.id ?? 0) as UnitOption | undefined;
  const write = useFigureWrite(product.id, "ثبت موجودی انجام نشد", "موجودی ثبت شد");
  const changeStock = useStockChange(product);
  // Undefined until the user types, so that the sheet follows the loaded quantity, also after a
  // change of branch.
  const [typed, setTyped] = useState<number>();
  const [seen, setSeen] = useState<StockTarget>();
  // Drops what was typed at the previous opening, during rendering as in `PriceEditor`.
  if (target && target !== seen) {
    setSeen(target);
    setTyped(undefined);
  }
  const { branchId } = stock;
  const variantId = target?.variantId;
  const held = stock.quantityOf(variantId);

  const save = () => {
    // Without a loaded quantity there is nothing to compare with, and without a branch nowhere to
    // save.
    if (!target || held === undefined || branchId === null) return;
    // A typed 0 is kept, since only undefined falls back. With 12 held and nothing typed, 12 is
    // wanted, the change is 0 and the sheet closes without a request.
    const wanted = typed ?? held;
    if (stockChange(wanted, held).quantity === 0) return close();
    // Other queries that contain this stock; they are refetched after a success and invalidated
    // after a failure.
    const staleKeys = [branchStockKeys.all, ["variant-inventory"], lowStockKeys.all];
    void write.submit(() => changeStock({ branchId, variantId, held, wanted }), close, staleKeys);
  };

  // Only a user who may change stock gets a confirm button; with the right to limits alone the
  // sheet opens without one. Infinite stock is switched off here because such rows do not open the
  // sheet.
  return (
    <InventoryBottomSheet
      isOpen={target !== undefined}
      onOpenChange={close}
      quantity={typed ?? held}
      stockQuery={stock.query}
      onQuantityChange={setTyped}
      branches={stock.branches}
      branchId={branchId}
      onBranchChange={(id) => {
        stock.chooseBranch(id);
        // The typed number was meant for the previous branch, and would otherwise be saved to the
        // new one.
        setTyped(undefined);
      }}
      branchState={stock.state}
      onRetryBranches={stock.retryBranches}
      onCreateBranch={() => {
        // Clears the target first; otherwise the sheet would still be open when the user comes
        // back.
        close();
        router.push("/branch");
      }}
      infiniteInventory={false}
      allowInfiniteInventory={false}
      unitLabel={formatUnitLabel(unit) || undefined}
      unitType={resolveUnitTypeKey(unit)}
      baseUnitLabel={unit?.baseUnitLabel?.trim() || undefined}
      productId={product.id}
      variantId={variantId}
      fieldAccess={fieldAccess}
      {...(fieldAccess.stock
        ? {
            confirmLabel: "ثبت",
            onConfirm: save,
            confirmDisabled: write.isSubmitting || (branchId !== null && held === undefined),
          }
        : {})}
    />
  );
}
