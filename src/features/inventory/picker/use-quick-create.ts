import { useQueryClient } from "@tanstack/react-query";
import { useRef, useState } from "react";
import { asRecord } from "@/core/errors";
import type { Reply } from "@/core/http/reply";
import { typedBarcode } from "@/domain/catalog/scanned-code";
import { isValidLineQuantity, parseLineQuantity } from "@/domain/inventory/line-quantity";
import { useCreateProductOnce } from "@/records/products/api";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import type { QuantityPromptResult } from "../lines/quantity-prompt-sheet";
import { inventoryDocumentKeys } from "../query-keys";
import { findVariantById } from "../variant-lookup";
import type { VariantSearchHit } from "../variant-search";
import type { ProductPickerRequestScope } from "./request-scope";

export type QuickProduct = {
  name: string;
  barcode: string;
  quantity: string;
  unitPrice: string;
  /** Returns the photo's asset id once it is uploaded, or undefined if the upload failed. Absent without a photo. */
  photoId?: () => Promise<string | undefined>;
};

type QuickCreateOptions = {
  isAdjustment: boolean;
  scope: ProductPickerRequestScope;
  isCurrent: (scope: ProductPickerRequestScope) => boolean;
  onCreated: (variant: VariantSearchHit, typed: QuantityPromptResult) => void;
  /** Called if the product was created but then not found, for example because the search does not include it yet. */
  onNotFound: (searchText: string) => void;
};

const refuse = (text2: string, text1 = "خطا") => {
  haptic.error();
  Toast.show({ type: "error", text1, text2 });
};

/** Lets the user create a product that is missing from the shop's catalogue. `onCreated` adds it to the document. */
export function useQuickCreate(options: QuickCreateOptions) {
  const { isAdjustment, scope, isCurrent, onCreated, onNotFound } = options;
  const client = useQueryClient();
  const { mutateAsync: createProduct } = useCreateProductOnce();
  const [isCreating, setIsCreating] = useState(false);
  const isRunning = useRef(false);

  const run = async (product: QuickProduct) => {
    const name = product.name.trim();
    const barcode = typedBarcode(product.barcode);
    if (!name) return refuse("نام کالا را وارد کنید");
    const quantity = parseLineQuantity(product.quantity);
    if (quantity === null || !isValidLineQuantity(product.quantity, isAdjustment))
      return refuse(isAdjustment ? "موجودی شمارش‌شده را وارد کنید" : "تعداد را وارد کنید");

    const assetId = await product.photoId?.();
    if (!isCurrent(scope)) return;
    if (product.photoId && !assetId)
      return refuse("دوباره تلاش کنید یا عکس را حذف کنید", "عکس کالا بارگذاری نشد");

    const reply = await createProduct({
      name,
      ...(barcode ? { barcode } : {}),
      active: true,
      enrichWithAi: true,
      ...(assetId
        ? {
            imageAssetIds: [assetId],
            imageAssets: [{ assetId, imageType: "PRODUCT", isActive: true, sortOrder: 0 }],
          }
        : {}),
    });
    if (!isCurrent(scope)) return;
    await client.invalidateQueries({ queryKey: inventoryDocumentKeys.variantSearches() });
    if (!isCurrent(scope)) return;
    haptic.success();

    const variantId = newVariantIdOf(reply);
    const variant = variantId
      ? await findVariantById({ id: variantId, code: barcode, name }, scope.branchId).catch(() => undefined)
      : undefined;
    if (!isCurrent(scope)) return;
    if (variant) onCreated(variant, { quantity, unitPrice: product.unitPrice });
    else onNotFound(barcode || name);
  };

  return {
    isCreating,
    async create(product: QuickProduct) {
      if (isRunning.current) return;
      isRunning.current = true;
      setIsCreating(true);
      try {
        await run(product);
      } catch {
        // `createProduct` has already shown the error.
      } finally {
        isRunning.current = false;
        setIsCreating(false);
      }
    },
  };
}

/** Returns the reply's `variantId`, else the id of the new product's default or first variant. */
function newVariantIdOf({ payload, sent }: Reply<unknown>): number | undefined {
  const named = asRecord(sent.tool)?.variantId;
  if (typeof named === "number") return named;
  const made = asRecord(payload);
  const product = asRecord(made?.product) ?? made;
  const variants = (Array.isArray(product?.variants) ? product.variants : []).map(asRecord);
  const id = (variants.find((one) => one?.isDefault) ?? variants[0])?.id;
  return typeof id === "number" ? id : undefined;
}
