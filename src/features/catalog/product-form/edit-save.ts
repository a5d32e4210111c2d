import { api } from "@/core/http/api";
import { isInDoubt } from "@/core/http/reply";
import { defaultVariantOf, type NormalizedProduct } from "@/domain/catalog/product-record";
import { mergeEdits } from "@/records/merge-edits";
import { fetchProduct } from "@/records/products/api";
import { validateVariantDraft } from "../variants/validate-variants";
import { fetchBranchStock, quantityOf } from "./branch-stock";
import { OWN_STOCK, ownStockOf } from "./create-save";
import { buildImagePayload, loadDraftImages } from "./draft-images";
import { untouchedPayload } from "./form-payload";
import { savedBasePricing } from "./form-values";
import { type PriceFigures, planPriceSave, priceFigures } from "./price-plan";
import type { LinkedPresetPriceMode, ProductFormInitialData, ProductSavePayload } from "./save-payload";
import type { ProductSaveRequests } from "./save-requests";
import {
  assertVariantPriceClearsResolved,
  buildProductVariantAvailabilityUpdates,
  buildProductVariantInventoryChanges,
  buildProductVariantKey,
  buildProductVariantSavePayload,
  readSavedProduct,
  resolveProductSaveRetryMode,
  runProductSaveStep,
  sent,
  type VariantAvailabilityUpdate,
  type VariantInventoryChange,
  type VariantSavePayload,
} from "./save-steps";
import { runStockStep, type StockProgress, stockDescription } from "./stock-step";
import { getVariantInventoryRows, hasActiveVariant, type VariantDraft } from "./variant-drafts";

type EditSaveProgress = StockProgress & {
  signature: string;
  /** The server's ids of the variants that were created, by local id. */
  createdVariants: Map<string, number>;
  /** The attributes of new variants that may have been created although the reply was lost, by local id. */
  unansweredVariants: Map<string, VariantSavePayload["attributes"]>;
  linkedMode: LinkedPresetPriceMode | undefined;
};

/** The product as it was when the form was filled. Every save, including a retry, compares the form with it. */
export type ProductBefore = {
  product: NormalizedProduct;
  initialData: ProductFormInitialData;
  businessCurrencyCode: string;
};

type VariantPriceChange = PriceFigures & { variantId: number; replaceCurrency?: boolean };
type BranchChange = { variantId: number; quantity: number; heldBefore: number };
/** The stock changes of each variant, by local id. The product's own stock has the id `OWN_STOCK`. */
type StockChanges = Map<string, VariantInventoryChange[]>;

const HALF_SAVED =
  "بخشی از تغییرات ذخیره شده است. ابتدا ذخیره قبلی را تکمیل کنید یا محصول را دوباره باز کنید.";

const isStarted = ({ completed, createdVariants }: EditSaveProgress) =>
  completed.size > 0 || createdVariants.size > 0;

/**
 * Whether a retry can only save the same content as before, because a variant was created, stock was adjusted, or a
 * preset was bound. If only fields were saved, a retry can send other values.
 */
const isBound = ({ completed, createdVariants }: EditSaveProgress) =>
  createdVariants.size > 0 ||
  [...completed].some((step) => /^(preset|increase|decrease|default-inventory)/.test(step));

/** Returns the names of the fields that at least one attempt sent with a value different from the one in `filled`. */
const fieldsSent = (attempts: (object | null | undefined)[], filled: object) =>
  new Set(attempts.flatMap((sent) => Object.keys(mergeEdits(sent ?? {}, filled))));

/** Saves the changes to a product in steps. If a step fails, a retry with the same content continues from there. */
export class ProductEditing {
  private progress: EditSaveProgress | undefined;
  /**
   * The payloads of failed saves that the server may have stored, at least in part. The fields that they changed are
   * sent again with the next save, even if the user has changed them back.
   */
  private readonly unanswered: ProductSavePayload[] = [];
  /** Stock that was fetched again because the reply to its adjustment was lost. The keys come from `placeOf`. */
  private readonly recounted = new Map<string, number>();
  private readonly untouched: ProductSavePayload;

  constructor(private readonly before: ProductBefore) {
    this.untouched = untouchedPayload(before.initialData, before.businessCurrencyCode);
  }

  /** Saves only the description and the images, for users who may not edit the whole product. */
  async saveContent(payload: ProductSavePayload, { updateProduct }: ProductSaveRequests) {
    const { description, imageAssets, imageAssetIds } = await this.changesOf(payload);
    const content = { description, imageAssets, imageAssetIds };
    const { id } = this.before.product;
    if (saysAnything(content)) await this.attempt(payload, () => updateProduct({ id, ...content }));
  }

  async save(payload: ProductSavePayload, requests: ProductSaveRequests): Promise<void> {
    const { variants } = payload;
    const problem = validateVariantDraft(variants);
    if (problem) throw new Error(problem);
    assertVariantPriceClearsResolved(variants);
    const productId = this.before.product.id;
    const stocked = [...variants, ownStockOf(payload, productId)];
    stocked.forEach(buildProductVariantInventoryChanges);
    const availability = this.availabilityOf(variants);
    const progress = await this.continueOrBegin(payload);
    const changes = await this.changesOf(payload);
    const stockOf = new Map(
      stocked.map((one) => [one.localId, buildProductVariantInventoryChanges(this.withRecounted(one))]),
    );
    const run = new EditRun(this.before, payload, changes, requests, progress, this.unanswered);
    await this.attempt(payload, () => run.run(availability, stockOf));
  }

  private async attempt(payload: ProductSavePayload, send: () => Promise<unknown>) {
    await send().catch((error) => {
      if (isInDoubt(error) || this.progress?.completed.size) this.unanswered.push(payload);
      throw error;
    });
  }

  /** Returns only the fields to send, because a colleague may have changed the others since the form was filled. */
  private async changesOf(payload: ProductSavePayload): Promise<Partial<ProductSavePayload>> {
    const changes = mergeEdits(payload, this.untouched, {}, fieldsSent(this.unanswered, this.untouched));
    if (!changes.imageAssets) return changes;
    // The server replaces its list with this one, so include images added there meanwhile, for example by the studio.
    const known = [this.untouched, payload, ...this.unanswered].flatMap((one) => one.imageAssetIds ?? []);
    const { assets } = await fetchProduct(this.before.product.id);
    const joined = loadDraftImages(assets).filter(({ assetId }) => !known.includes(assetId));
    const { imageAssets: links = [], imageAssetIds: ids = [] } = buildImagePayload(joined, false);
    return {
      ...changes,
      imageAssets: [...changes.imageAssets, ...links].map((link, sortOrder) => ({ ...link, sortOrder })),
      // Both lists must be sent, with the same images.
      imageAssetIds: [...(payload.imageAssetIds ?? []), ...ids],
    };
  }

  /**
   * Returns the changes to the variants' `active` and `saleKind` that must be sent: the differences from the saved
   * variants, and from the state in which each failed save may have left them on the server.
   */
  private availabilityOf(variants: VariantDraft[]) {
    const saved = this.before.initialData.variants;
    const after = ({ variants: sent }: ProductSavePayload) =>
      saved.map((one) => sent.find(({ id }) => id === one.id) ?? { ...one, active: false });
    const updates = new Map<number, VariantAvailabilityUpdate>();
    for (const held of [saved, ...this.unanswered.map(after)]) {
      for (const update of buildProductVariantAvailabilityUpdates(held, variants)) {
        updates.set(update.id, { ...updates.get(update.id), ...update });
      }
    }
    return [...updates.values()];
  }

  /** Replaces the baselines from the form with the stock that was fetched again, if any. */
  private withRecounted(variant: VariantDraft): VariantDraft {
    const variantId = variant.localId === OWN_STOCK ? undefined : variant.id;
    const branchInventories = getVariantInventoryRows(variant).map((row) => ({
      ...row,
      baseline: this.recounted.get(placeOf(row.branchId, variantId)) ?? row.baseline,
    }));
    return { ...variant, branchInventories };
  }

  private async continueOrBegin({
    linkedPresetPriceMode,
    ...content
  }: ProductSavePayload): Promise<EditSaveProgress> {
    // Leaves out `baseline`, so that retyping the same quantity is no change, even if the branch's stock has changed.
    const signature = JSON.stringify(content, (key, value) => (key === "baseline" ? undefined : value));
    const held = this.progress;
    if (held) {
      held.linkedMode = resolveProductSaveRetryMode(held.linkedMode, linkedPresetPriceMode, isStarted(held));
      if (held.signature === signature) return held;
      if (!isBound(held)) await this.settle(held);
      if (isBound(held)) throw new Error(HALF_SAVED);
    }
    this.progress = {
      signature,
      // A product that has left its preset must not be detached again.
      completed: new Set(held?.completed.has("detach") ? ["detach"] : []),
      unanswered: new Map(),
      createdVariants: new Map(),
      unansweredVariants: new Map(),
      // If the user undoes a price change after a failed save, the old price must be sent to the same place as the new
      // one was: the preset or the product.
      linkedMode: linkedPresetPriceMode ?? (this.unanswered.length > 0 ? held?.linkedMode : undefined),
    };
    return this.progress;
  }

  /** Checks what the requests without a reply have done on the server, before a retry sends different content. */
  private async settle({ unanswered, unansweredVariants, createdVariants }: EditSaveProgress) {
    const { product } = this.before;
    for (const [localId, attributes] of unansweredVariants) {
      const made = await findMadeVariant(product, attributes);
      if (made) createdVariants.set(localId, made.id);
      unansweredVariants.delete(localId);
    }
    for (const [key, { branchId, items }] of unanswered) {
      const stock = await fetchBranchStock(product.id, branchId);
      for (const { variantId } of items) {
        this.recounted.set(placeOf(branchId, variantId), quantityOf(stock, variantId));
      }
      unanswered.delete(key);
    }
  }
}

const placeOf = (branchId: number, variantId: number | undefined) => `${branchId}:${variantId ?? ""}`;

/** Returns the variant that was created although the reply was lost, or undefined if it was not created. */
async function findMadeVariant(product: NormalizedProduct, attributes: VariantSavePayload["attributes"]) {
  const { variants } = await sent(api.v0.products({ id: product.id }).get(), readSavedProduct);
  const key = buildProductVariantKey(attributes);
  return variants.find(
    (one) =>
      buildProductVariantKey(one.attributes) === key &&
      !product.variants?.some((known) => known.id === one.id),
  );
}

/** One run through the steps of a save. Steps that an earlier run has completed are skipped. */
class EditRun {
  private readonly productId: number;
  private readonly increases = new Map<number, BranchChange[]>();
  private readonly decreases = new Map<number, BranchChange[]>();

  constructor(
    private readonly before: ProductBefore,
    private readonly payload: ProductSavePayload,
    private readonly changes: Partial<ProductSavePayload>,
    private readonly requests: ProductSaveRequests,
    private readonly progress: EditSaveProgress,
    private readonly unanswered: readonly ProductSavePayload[],
  ) {
    this.productId = before.product.id;
  }

  async run(availability: object[], stockOf: StockChanges): Promise<void> {
    const { productId, payload, requests } = this;
    await this.detachFromPreset();
    if (availability.length > 0) {
      await this.step("availability", () =>
        sent(api.v0.products({ productId }).variants.availability.patch({ variants: availability })),
      );
    }
    // This fails if another product has the barcode, so it comes before new variants and stock, which cannot be undone.
    await this.saveDefaultVariant();
    const fields = productFields(this.changes);
    await this.stepOf("product", fields, () => requests.updateProduct({ id: productId, ...fields }));
    await this.saveProductPrice();
    for (const variant of payload.variants) {
      const body = variant.readOnly ? null : buildProductVariantSavePayload(variant);
      if (!body) continue;
      const variantId = await this.saveVariant(variant, body);
      this.queueStock(variantId, stockOf.get(variant.localId) ?? []);
    }
    await this.adjustStock(stockOf.get(OWN_STOCK) ?? []);
    const { appliedVariantPresetId: presetId } = payload;
    const wereSpecsSent = this.unanswered.some((attempt) => attempt.specs);
    const specs = payload.specs ?? (wereSpecsSent ? this.before.initialData.specs : undefined);
    if (specs) await this.step("specs", () => requests.setSpecs({ productId, specs }));
    if (presetId !== undefined) {
      await this.step("preset", () => requests.bindPreset({ presetId, scope: "MANUAL", productId }));
    }
  }

  private step(key: string, run: () => Promise<unknown>) {
    return runProductSaveStep(this.progress.completed, key, run);
  }

  private async stepOf(key: string, fields: object, send: () => Promise<unknown>) {
    if (saysAnything(fields)) await this.step(key, send);
  }

  private patchVariant(key: string, variantId: number, fields: object) {
    return this.stepOf(key, fields, () => sent(api.v0.products.variants({ variantId }).patch(fields)));
  }

  private async detachFromPreset() {
    const { presetId, presetDetached, variants = [] } = this.before.product;
    if (this.progress.linkedMode !== "detach-product" || !presetId || presetDetached === true) return;
    const linked = variants.find((variant) => variant.isDefault !== true) ?? variants[0];
    if (!linked) throw new Error("تنوع متصل به الگو یافت نشد. محصول را دوباره باز کنید.");
    await this.step("detach", () =>
      sent(api.v0.products.variants({ variantId: linked.id }).price["detach-product"].post({})),
    );
  }

  private async saveDefaultVariant() {
    const variant = defaultVariantOf(this.before.product);
    if (!variant) return;
    const { barcode: entered, aliasBarcodes, saleKind, infiniteInventory } = this.changes;
    const systemCode = variant.systemBarcode?.trim() ?? "";
    const enteredCode = entered?.trim();
    // The barcode that the system generated does not count as entered by the user.
    const barcode = enteredCode && enteredCode !== systemCode ? enteredCode : undefined;
    const aliases = aliasBarcodes
      ?.map((code) => code.trim())
      .filter((code) => code && code !== systemCode && code !== enteredCode);
    await this.patchVariant("default-variant", variant.id, {
      barcode,
      primaryBarcode: entered === undefined ? undefined : (barcode ?? ""),
      aliasBarcodes: aliases && [...new Set(aliases)],
      saleKind,
      infiniteInventory,
    });
  }

  private async saveProductPrice() {
    const { price, discountPercent, currencyId, variants } = this.payload;
    const { linkedMode } = this.progress;
    if ((price === undefined && discountPercent === undefined) || !currencyId) return;
    if (linkedMode === "write-to-preset" && variants.length > 0) return;
    const { initialData, businessCurrencyCode, product } = this.before;
    // Without active variants, the product's own discount applies again, and may differ from the one in the form.
    const compared = hasActiveVariant(variants) ? initialData : { ...initialData, variants: [] };
    const saved = savedBasePricing(compared, businessCurrencyCode);
    // A product with variants but without a price has no discount to save, because each variant has its own discount.
    if (variants.length > 0 && price === undefined && saved?.price === undefined) return;
    const figures = { price, discountPercent, currencyId };
    // Figures that the user may not change are missing from the payload. Use the saved ones, which count as unchanged.
    const plan = planPriceSave(
      {
        ...figures,
        price: price ?? saved?.price,
        discountPercent: discountPercent ?? saved?.discountPercent,
      },
      saved,
    );
    const sentBefore = fieldsSent(this.unanswered.map(figuresOf), figuresOf(saved ?? {}));
    const replaceCurrency = plan.replaceCurrency || sentBefore.has("currencyId");
    if (!linkedMode && !plan.send && sentBefore.size === 0) return;

    const variantId = defaultVariantOf(product)?.id;
    await this.step("default-price", async () => {
      if (linkedMode && variantId) return this.writeVariantPrice({ variantId, ...figures });
      if (price !== undefined && !(replaceCurrency && variantId)) {
        // This request needs both price and discount, so fetch the latest value of the one that was not changed.
        const { prices } = await fetchProduct(this.productId);
        const latest = priceFigures(prices.find(({ currency }) => currency.id === currencyId));
        const merged = mergeEdits({ price, discountPercent }, saved ?? {}, latest ?? figures, sentBefore);
        return this.requests.upsertPrice({ productId: this.productId, currencyId, price, ...merged });
      }
      if (!variantId) return null;
      return this.writeVariantPrice({ variantId, ...figures, replaceCurrency });
    });
  }

  private writeVariantPrice({ variantId, replaceCurrency, ...figures }: VariantPriceChange) {
    if (this.progress.linkedMode === "write-to-preset") {
      return this.requests.writePriceToPreset({ productId: this.productId, variantId, ...figures });
    }
    const body = replaceCurrency ? { ...figures, replaceCurrency } : figures;
    return sent(api.v0.products.variants({ variantId }).price.put(body));
  }

  private async saveVariant(variant: VariantDraft, body: VariantSavePayload): Promise<number> {
    const { initialData } = this.before;
    const fallbackCurrencyId = this.payload.currencyId ?? initialData.prices[0]?.currency.id ?? 1;
    const { id: variantId } = variant;
    if (variantId === undefined)
      return this.createVariant(variant, { ...body, currencyId: fallbackCurrencyId });

    const saved = initialData.variants.find((one) => one.id === variantId);
    const { price, discountPercent, active: _active, saleKind: _saleKind, ...fields } = body;
    const untouched = (saved && buildProductVariantSavePayload(saved)) ?? {};
    const attempts = this.unanswered.flatMap(({ variants }) => variants.filter(({ id }) => id === variantId));
    const sentFields = fieldsSent(attempts.map(buildProductVariantSavePayload), untouched);
    const changes = mergeEdits(fields, untouched, {}, sentFields);
    await this.patchVariant(`variant:${variantId}`, variantId, changes);

    const { linkedMode } = this.progress;
    const currencyId = variant.currencyId ?? fallbackCurrencyId;
    const figures = { price, discountPercent };
    const plan = planPriceSave({ ...figures, currencyId }, saved);
    const sentBefore = fieldsSent(attempts.map(figuresOf), figuresOf(saved ?? {}));
    const replaceCurrency = plan.replaceCurrency || sentBefore.has("currencyId");
    if (saysAnything(figures) && (linkedMode || plan.send || sentBefore.size > 0)) {
      const changed =
        linkedMode || replaceCurrency ? figures : mergeEdits(figures, saved ?? {}, {}, sentBefore);
      await this.step(`price:${variantId}`, () =>
        this.writeVariantPrice({ variantId, ...changed, currencyId, replaceCurrency }),
      );
    }
    return variantId;
  }

  private async createVariant({ localId }: VariantDraft, body: VariantSavePayload & { currencyId: number }) {
    const { createdVariants, unansweredVariants } = this.progress;
    const { productId } = this;
    const known = createdVariants.get(localId);
    if (known !== undefined) return known;
    const made = unansweredVariants.has(localId)
      ? await findMadeVariant(this.before.product, body.attributes)
      : undefined;
    try {
      const { id } =
        made ?? (await sent(api.v0.products({ productId }).variants.post(body), readSavedProduct));
      createdVariants.set(localId, id);
      return id;
    } catch (error) {
      if (isInDoubt(error)) unansweredVariants.set(localId, body.attributes);
      throw error;
    }
  }

  private queueStock(variantId: number, changes: VariantInventoryChange[]) {
    for (const { branchId, action, quantity, heldBefore } of changes) {
      const queue = action === "increase" ? this.increases : this.decreases;
      queue.set(branchId, [...(queue.get(branchId) ?? []), { variantId, quantity, heldBefore }]);
    }
  }

  private async adjustStock(own: VariantInventoryChange[]) {
    const { payload, productId, progress } = this;
    const { name, unitId } = payload;
    const description = stockDescription(name);
    for (const { branchId, action, quantity, heldBefore } of own) {
      const adjustment = { branchId, action, description, items: [{ productId, quantity }] };
      await runStockStep(progress, `default-inventory:${branchId}`, productId, adjustment, heldBefore);
    }
    for (const [action, queue] of [
      ["increase", this.increases],
      ["decrease", this.decreases],
    ] as const) {
      for (const [branchId, changes] of queue) {
        const items = changes.map(({ variantId, quantity }) => ({ variantId, quantity, unitId }));
        const adjustment = { branchId, action, description, items };
        await runStockStep(progress, `${action}:${branchId}`, productId, adjustment, changes[0].heldBefore);
      }
    }
  }
}

const figuresOf = ({ price, discountPercent = 0, currencyId }: PriceFigures) => ({
  price,
  discountPercent,
  currencyId,
});

const saysAnything = (fields: object) => Object.values(fields).some((value) => value !== undefined);

function productFields(payload: Partial<ProductSavePayload>) {
  const { name, description, active, categoryIds, unitId } = payload;
  const { taxCategoryId, nationalId, nationalIdType, imageAssets, imageAssetIds } = payload;
  return {
    name,
    description,
    active,
    categoryIds,
    unitId,
    taxCategoryId,
    nationalId,
    nationalIdType,
    imageAssets,
    imageAssetIds,
  };
}
