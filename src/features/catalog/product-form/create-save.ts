import { api } from "@/core/http/api";
import { MadeOnce } from "@/records/made-once";
import { findProductsAlike } from "@/records/products/api";
import { validateVariantDraft } from "../variants/validate-variants";
import type { ProductSavePayload } from "./save-payload";
import type { ProductSaveRequests } from "./save-requests";
import {
  assertVariantPriceClearsResolved,
  buildProductVariantAvailabilityUpdates,
  buildProductVariantInventoryChanges,
  buildProductVariantKey,
  buildProductVariantSavePayload,
  readSavedProduct,
  runProductSaveStep,
  type SavedProductRef,
  sent,
  type VariantSavePayload,
} from "./save-steps";
import { runStockStep, type StockAdjustment, type StockProgress, stockDescription } from "./stock-step";
import { buildVariantAttributesPayload, type VariantDraft } from "./variant-drafts";

type CreateSaveProgress = StockProgress & { signature: string; product: SavedProductRef };

export const OWN_STOCK = "default";

/** Wraps the product's own stock in a variant, because the same rules apply to it as to the stock of variants. */
export function ownStockOf(payload: ProductSavePayload, id?: number): VariantDraft {
  return {
    localId: OWN_STOCK,
    id,
    title: payload.name,
    barcode: "",
    saleKind: payload.saleKind,
    active: payload.active,
    infiniteInventory: payload.infiniteInventory,
    branchInventories: payload.branchInventories,
  };
}

/**
 * Saves a new product in steps: creates it, binds it to its preset, then saves its specs and stock. If a step fails, a
 * retry with the same payload continues with that step and does not create the product again.
 */
export class ProductCreation {
  private progress: CreateSaveProgress | undefined;

  async save(payload: ProductSavePayload, requests: ProductSaveRequests): Promise<SavedProductRef["id"]> {
    const { variants } = payload;
    const problem = validateVariantDraft(variants);
    if (problem) throw new Error(problem);
    assertVariantPriceClearsResolved(variants);
    buildProductVariantAvailabilityUpdates([], variants);
    const ownStock = buildProductVariantInventoryChanges(ownStockOf(payload));

    const signature = JSON.stringify(payload);
    if (this.progress && this.progress.signature !== signature) {
      throw new Error(MADE_ALREADY);
    }
    const editable = variants.filter((variant) => !variant.readOnly);
    const bodies = editable.map(buildProductVariantSavePayload).filter((body) => body !== null);
    const stock = editable.flatMap((variant) => {
      const attributes = buildVariantAttributesPayload(variant);
      if (!attributes) return [];
      const variantKey = buildProductVariantKey(attributes);
      return buildProductVariantInventoryChanges(variant).map((change) => ({ ...change, variantKey }));
    });

    this.progress ??= {
      signature,
      product: await this.once.make({ payload, variants: bodies, requests }),
      completed: new Set(),
      unanswered: new Map(),
    };
    const { progress } = this;
    const productId = progress.product.id;
    const { appliedVariantPresetId: presetId, specs, unitId } = payload;

    if (presetId !== undefined) {
      await runProductSaveStep(progress.completed, "preset", () =>
        requests.bindPreset({ presetId, scope: "MANUAL", productId }),
      );
    }
    if (specs?.length) {
      await runProductSaveStep(progress.completed, "specs", () => requests.setSpecs({ productId, specs }));
    }

    const description = stockDescription(payload.name);
    if (stock.length > 0) {
      if (progress.product.variants.length === 0) {
        progress.product = await sent(api.v0.products({ id: productId }).get(), readSavedProduct);
      }
      const idByKey = new Map(
        progress.product.variants
          .filter((variant) => !variant.isDefault)
          .map((variant) => [buildProductVariantKey(variant.attributes), variant.id]),
      );
      const adjustments = new Map<number, StockAdjustment>();
      for (const { branchId, quantity, variantKey } of stock) {
        const variantId = idByKey.get(variantKey);
        if (variantId === undefined) {
          throw new Error("تنوع ذخیره‌شده برای ثبت موجودی یافت نشد. محصول را دوباره باز کنید.");
        }
        const adjustment = adjustments.get(branchId) ?? {
          branchId,
          action: "increase",
          description,
          items: [],
        };
        adjustment.items.push({ variantId, quantity, unitId });
        adjustments.set(branchId, adjustment);
      }
      for (const [branchId, adjustment] of adjustments) {
        await runStockStep(progress, `inventory:${branchId}`, productId, adjustment, 0);
      }
    }

    for (const { branchId, action, quantity } of ownStock) {
      const adjustment = { branchId, action, description, items: [{ productId, quantity }] };
      await runStockStep(progress, `default-inventory:${branchId}`, productId, adjustment, 0);
    }
    return productId;
  }

  private readonly once = new MadeOnce({
    find: ({ payload }: Creation) => findProductsAlike(payload),
    send: async ({ payload, requests, variants }) =>
      (await requests.createProduct(createBody(payload, variants))).payload,
    change: async (made, { payload }, sent) => {
      if (JSON.stringify(payload) !== JSON.stringify(sent.payload)) throw new Error(MADE_ALREADY);
      return readSavedProduct(made);
    },
  });
}

type Creation = {
  payload: ProductSavePayload;
  variants: VariantSavePayload[];
  requests: ProductSaveRequests;
};

const MADE_ALREADY = "محصول ساخته شده است. ابتدا ذخیره قبلی را تکمیل کنید یا محصول را از فهرست ویرایش کنید.";

function createBody(payload: ProductSavePayload, variants: object[]) {
  const {
    branchInventories: _stock,
    appliedVariantPresetId: _preset,
    specs: _specs,
    taxCategoryId,
    nationalIdType,
    ...fields
  } = payload;
  return {
    ...fields,
    // A product that is priced only by its variants has no discount to save, because each variant has its own.
    discountPercent: payload.price === undefined ? undefined : payload.discountPercent,
    taxCategoryId: taxCategoryId ?? undefined,
    nationalIdType: nationalIdType ?? undefined,
    variants: variants.length > 0 ? variants : undefined,
    skipPresetAutoApply: true,
  };
}
