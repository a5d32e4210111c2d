/*
 * Tests the saving of new and existing products from the form values to the records of a local
 * service that answers the requests. Form values become a payload in `buildSavePayload`, and
 * `ProductCreation` or `ProductEditing` sends it through the shared `requests`. Many tests use
 * `app.service.next` to make a request fail, either refused or carried out with its reply lost,
 * and then save again with the same object, since that object carries the progress. They check the
 * requests that were sent, the stored records, or both.
 */
import { api } from "@/core/http/api";
import { queryClient } from "@/core/query-client";
import { normalizeProduct, type ProductRecord } from "@/domain/catalog/product-record";
import { Toast } from "@/ui/toast";
import { catalogOf } from "../../../../local-service/catalog/records";
import { variantWordsOf } from "../../../../local-service/catalog/variants";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { fetchBranchStock, quantityOf } from "./branch-stock";
import { ProductCreation } from "./create-save";
import { ProductEditing } from "./edit-save";
import { FULL_PRODUCT_FIELD_ACCESS } from "./field-access";
import { buildSavePayload } from "./form-payload";
import { newProductValues, type ProductFormValues, valuesOfProduct, withBasePricing } from "./form-values";
import { buildInitialData } from "./initial-data";
import type { LinkedPresetPriceMode } from "./save-payload";
import { type ProductSaveRequests, useProductSaveRequests } from "./save-requests";
import { useStockChange } from "./use-stock-change";
import type { VariantDraft } from "./variant-drafts";

/**
 * Both are set before each test. The helpers below read `app` when they are called, so they work
 * inside a test but not while the tests are being defined.
 */
let app: ReturnType<typeof startService>;
let requests: ProductSaveRequests;

beforeEach(async () => {
  app = startService();
  // The query client is shared by the whole module, so replies cached in one test would otherwise
  // be served in the next.
  queryClient.clear();
  await app.signIn("owner");
  jest.spyOn(Toast, "show").mockReturnValue("");
  requests = mountHook(useProductSaveRequests).current;
});

/**
 * Reads the service's own records rather than a reply. A test can therefore check what was stored,
 * and by assigning to these objects it can play a colleague who changes the product meanwhile.
 */
const shelf = () => catalogOf(app.service.at("naroon"));
/**
 * Returns a list, so that a product made twice shows up as two entries.
 */
const named = (name: string) => shelf().products.filter((one) => one.name === name);
/** All requests except GETs, leaving out the first `since` requests. */
const writes = (since = 0) =>
  app
    .calls()
    .slice(since)
    .filter((call) => !call.startsWith("GET"));

/**
 * Builds a draft without an `id`, which is a new variant. Two calls with the same value give two
 * variants with equal attributes.
 */
const colour = (value: string, fields: Partial<VariantDraft> = {}): VariantDraft => ({
  localId: value,
  title: `رنگ: ${value}`,
  isAttributeBased: true,
  attributes: [{ keyId: 1, keyName: "رنگ", value }],
  barcode: "",
  active: true,
  saleKind: "BOTH",
  ...fields,
});
/**
 * A row without a third number has an undefined baseline. That suits new variants, whose stock
 * counts as 0 before the save.
 */
const inBranch = (...rows: [branchId: number, quantity: number, baseline?: number][]) => ({
  branchInventories: rows.map(([branchId, quantity, baseline]) => ({ branchId, quantity, baseline })),
});

const context = {
  furtherBarcodes: [],
  fieldAccess: FULL_PRODUCT_FIELD_ACCESS,
  allowInfiniteInventory: true,
  defaultCurrencyId: 1,
  isIndependent: false,
};

describe("a new product", () => {
  const payloadOf = (fields: Partial<ProductFormValues>) =>
    buildSavePayload({ ...newProductValues(), title: "کوزه", price: 90000, ...fields }, context);
  // `stockOf` asks for branch 1 and then branch 2, so this list comes back as [12, 7].
  const stock = [
    { branchId: 2, quantity: 7 },
    { branchId: 1, quantity: 12 },
  ];
  const stocked = { stock, specs: [{ label: "جنس", value: "سفال" }] };
  const stockOf = async (id: number) =>
    Promise.all([1, 2].map(async (branchId) => quantityOf(await fetchBranchStock(id, branchId))));

  test("is created once, and a retry goes on where the save stopped", async () => {
    const creation = new ProductCreation();
    // Makes the coming request to this path fail without changing stock. By then the product has
    // been created, so the save stops halfway.
    app.service.next("/v0/inventory/adjust", { refuse: "انبار بسته است" });
    const payload = payloadOf(stocked);
    await expect(creation.save(payload, requests)).rejects.toThrow("انبار بسته است");
    // The product exists by now, so a retry with another name is refused instead of being ignored
    // or making a second product.
    await expect(creation.save({ ...payload, name: "سبو" }, requests)).rejects.toThrow("محصول ساخته شده است");
    const before = app.calls().length;
    await creation.save(payload, requests);
    // The retry sends one adjustment for each of the two branches and nothing else, because the
    // product and its specs are already stored.
    expect(writes(before)).toEqual(Array(2).fill("POST /v0/inventory/adjust"));
    const [made, ...others] = named("کوزه");
    expect(others).toEqual([]);
    expect(made).toMatchObject({ specs: [{ label: "جنس", value: "سفال" }] });
    expect(await stockOf(made.id)).toEqual([12, 7]);
  });

  test.each(["/v0/products", "/v0/inventory/adjust"])(
    "is neither made nor counted twice when the reply of %s is lost",
    async (path) => {
      const creation = new ProductCreation();
      // With `lost` the service carries out the write and drops the reply. The client sees a
      // failure although the product or the stock has changed, so simply repeating the request
      // would double it.
      app.service.next(path, { method: "POST", lost: true });
      await expect(creation.save(payloadOf(stocked), requests)).rejects.toBeDefined();
      // The payload is built anew, so the retry must recognise equal content and cannot depend on
      // getting the same object.
      await creation.save(payloadOf(stocked), requests);
      expect(named("کوزه")).toHaveLength(1);
      expect(await stockOf(named("کوزه")[0].id)).toEqual([12, 7]);
    },
  );

  test("has the stock of its variants, one request a branch", async () => {
    // Three rows but two branches: the rows of both variants for branch 2 must travel in one
    // request.
    const variants = [colour("سبز", inBranch([2, 5], [1, 4])), colour("آبی", inBranch([2, 3]))];
    await new ProductCreation().save(payloadOf({ variants }), requests);
    expect(writes().filter((call) => call.includes("adjust"))).toHaveLength(2);
    const [made] = named("کوزه");
    // Each inner list is in the order branch 1, branch 2. The blue variant has no row for branch 1
    // and ends with 0 there.
    expect(made.variants.map((one) => one.stock.map(({ quantity }) => quantity))).toEqual([
      [4, 5],
      [0, 3],
    ]);
  });

  // The first column is both the name of the case and the words that the error must contain.
  test.each<[string, Partial<ProductFormValues>]>([
    [
      "فقط حضوری",
      {
        variants: [colour("سبز", { saleKind: "IN_PERSON_ONLY" }), colour("آبی", { saleKind: "ONLINE_ONLY" })],
      },
    ],
    ["تکراری", { variants: [colour("سبز"), colour("سبز")] }],
  ])("is refused before anything is sent: %s", async (words, fields) => {
    // `payloadOf` runs before `save` is called, so the refusal has to come from `save` itself. No
    // write may precede it, or a product without its variants would be left behind.
    await expect(new ProductCreation().save(payloadOf(fields), requests)).rejects.toThrow(words);
    expect(writes()).toEqual([]);
  });
});

describe("a saved product", () => {
  // Loads a product and binds the save functions to that snapshot. Changes made to `shelf()`
  // afterwards are unknown to `values` and `initialData`. One `editing` serves all saves of one
  // call, so that a retry continues its progress; opening the product again starts afresh.
  async function open(id: number) {
    const { data } = await api.v0.products({ id }).get();
    const product = normalizeProduct((data as { payload: ProductRecord }).payload);
    const initialData = buildInitialData(product, "TMN");
    const values = valuesOfProduct(initialData, "TMN");
    const editing = new ProductEditing({ product, initialData, businessCurrencyCode: "TMN" });
    // Starts from the loaded values, so a field that a test does not name counts as unchanged.
    const payloadOf = (fields: Partial<ProductFormValues>, mode?: LinkedPresetPriceMode) =>
      buildSavePayload({ ...values, ...fields }, { ...context, saved: initialData, mode });
    const save = (...changes: Parameters<typeof payloadOf>) => editing.save(payloadOf(...changes), requests);
    const saveContent = (...changes: Parameters<typeof payloadOf>) =>
      editing.saveContent(payloadOf(...changes), requests);
    // `since` is the number of requests so far, so that `writes(since)` leaves out whatever was
    // sent before this product was opened.
    return { product, values, save, saveContent, since: app.calls().length };
  }
  const stockOf = async (id: number, branchId = 1) => quantityOf(await fetchBranchStock(id, branchId));

  test("sends only what was changed", async () => {
    const { save, since } = await open(4);
    await save({ title: "زودپز بزرگ", specs: [] });
    // A new title and emptied specs take one request each. No request for prices, stock or
    // variants may join them.
    expect(writes(since)).toEqual(["PATCH /v0/products/4", "PUT /v0/products/4/specs"]);
    const again = await open(4);
    await again.save({ price: 3400000, discountPercent: 10, hasDiscount: true });
    expect(writes(again.since)).toContain("PUT /v0/products/4/price");
    expect(named("زودپز بزرگ")[0].variants[0].prices).toMatchObject([
      { price: 3400000, discountPercent: 10 },
    ]);
  });

  test("keeps the figures that a colleague has changed meanwhile", async () => {
    const [own, varied] = [await open(4), await open(1)];
    const [red, ...others] = varied.values.variants;
    const priceOf = (id: number) => shelf().products.find((one) => one.id === id)?.variants[0].prices[0];
    // Changes the stored prices after both products were opened, so the forms still hold the old
    // ones.
    for (const id of [4, 1]) Object.assign(priceOf(id) ?? {}, { price: 777 });
    await own.save({ hasDiscount: true, discountPercent: 10 });
    // The spread copies the old price of the first variant into the draft. Just the discount
    // differs from the snapshot, so the stored 777 must survive.
    await varied.save({ variants: [{ ...red, discountPercent: 10 }, ...others] });
    expect([priceOf(4), priceOf(1)]).toMatchObject(Array(2).fill({ price: 777, discountPercent: 10 }));
  });

  test("keeps its discount when it is saved by someone who may only change the price", async () => {
    // `figures` is the service's own object, so the save shows in it without another lookup.
    const [figures] = shelf().products.find((one) => one.id === 4)?.variants[0].prices ?? [];
    figures.discountPercent = 15;
    const { save } = await open(4);
    // An undefined discount must leave the stored 15 percent alone and not clear it.
    await save({ price: 5, discountPercent: undefined });
    expect(figures).toMatchObject({ price: 5, discountPercent: 15 });
  });

  test("has the discount that all its variants share, to be changed for all of them", async () => {
    const [pot] = shelf().products;
    const discounts = () => pot.variants.map(({ prices }) => prices[0].discountPercent);
    const discountAll = (discountPercent: number) => {
      for (const { prices } of pot.variants) Object.assign(prices[0], { discountPercent });
    };
    // All variants now share 20 percent. Renaming the product must not be taken for a change of
    // that discount, so a single PATCH is expected.
    discountAll(20);
    const renamed = await open(1);
    await renamed.save({ title: "قابلمه" });
    expect(writes(renamed.since)).toEqual(["PATCH /v0/products/1"]);
    const { values, save } = await open(1);
    // Changes the discount at the level of the product. It has to reach each of the three
    // variants.
    await save(withBasePricing(values, values, { discountPercent: 30 }));
    expect(discounts()).toEqual([30, 30, 30]);
    // Without its variants, the product itself is sold, with the discount that the form showed.
    discountAll(10);
    const single = await open(1);
    await single.save({ variants: [] });
    expect(discounts()[0]).toBe(10);
  });

  test("is saved where its variants share a discount, but one that is not sold has no price", async () => {
    const discounted = { price: 5, discountPercent: 20 };
    // The third variant is inactive and has neither price nor discount. A later change of the
    // description must still take just one request.
    const variants = [colour("سبز", discounted), colour("آبی", discounted), colour("سرخ", { active: false })];
    const payload = buildSavePayload({ ...newProductValues(), title: "کوزه", variants }, context);
    await new ProductCreation().save(payload, requests);
    const { save, since } = await open(named("کوزه")[0].id);
    await save({ description: "سفالی" });
    expect(writes(since)).toHaveLength(1);
  });

  test("keeps a colleague's new photo when only its text is written", async () => {
    const { saveContent } = await open(4);
    const product = shelf().products.find((one) => one.id === 4);
    const images = [{ assetId: "new", imageType: "PRODUCT", imageTitle: null, isActive: true, sortOrder: 0 }];
    // Stored after the product was opened, so the form does not know this photo. Sending the
    // images of the snapshot would remove it.
    Object.assign(product ?? {}, { images });
    // The payload holds a new title as well, but `saveContent` must leave the name as it was.
    await saveContent({ description: "با دو واشر", title: "نامی که او نمی‌تواند بدهد" });
    expect(product).toMatchObject({ images, name: "زودپز ۷ لیتری", description: "با دو واشر" });
  });

  test("is saved where only its variants have prices", async () => {
    const variants = [colour("سبز", { price: 5 }), colour("آبی", { price: 6 })];
    const payload = buildSavePayload({ ...newProductValues(), title: "کوزه", variants }, context);
    await new ProductCreation().save(payload, requests);
    const { values, save } = await open(named("کوزه")[0].id);
    const [green, blue] = values.variants;
    const discount = { hasDiscount: true, discountPercent: 10 };
    // The product itself has no price, yet a discount is typed for it. The save must still succeed
    // and store 7 for the first variant, while the second keeps 6.
    await save({ ...discount, variants: [{ ...green, price: 7 }, blue] }, "detach-product");
    expect(named("کوزه")[0].variants.map((one) => one.prices[0].price)).toEqual([7, 6]);
  });

  test("leaves its preset before its prices change, by a variant that follows the preset", async () => {
    const [preset] = variantWordsOf(app.service.at("naroon")).presets;
    // Links product 1 to the preset before it is opened, so that the loaded product follows the
    // preset.
    preset.productIds.push(1);
    const { values, save, since } = await open(1);
    const [red, ...others] = values.variants;
    await save({ variants: [{ ...red, price: 7 }, ...others] }, "detach-product");
    // The detaching must be the first write. A price sent before it would be saved while the
    // product still follows the preset.
    expect(writes(since)[0]).toBe("POST /v0/products/variants/10/price/detach-product");
    expect(preset.productIds).toEqual([]);
  });

  test("can be corrected once it has left its preset", async () => {
    variantWordsOf(app.service.at("naroon")).presets[0].productIds.push(1);
    const { values, save, since } = await open(1);
    const [red, ...others] = values.variants;
    const withCode = (barcode: string) => ({ variants: [{ ...red, price: 7, barcode }, ...others] });
    // This barcode belongs to product 4, which makes the save of product 1 fail after it has left
    // its preset.
    const taken = shelf().products.find((one) => one.id === 4)?.variants[0].primaryBarcode ?? "";
    await expect(save(withCode(taken), "detach-product")).rejects.toThrow("این بارکد برای کالای دیگری");
    // Leaving the preset counts as progress, so the other mode is refused, with the message of
    // `resolveProductSaveRetryMode`.
    await expect(save(withCode("2000"), "write-to-preset")).rejects.toThrow("شیوه ذخیره قیمت");
    await save(withCode("2000"), "detach-product");
    // Three saves were tried, but the product may leave its preset just once.
    expect(writes(since).filter((call) => call.endsWith("detach-product"))).toHaveLength(1);
    const [saved] = shelf().products.find((one) => one.id === 1)?.variants ?? [];
    expect(saved).toMatchObject({ primaryBarcode: "2000", prices: [{ price: 7 }] });
  });

  // The last column is what the second save adds to the stock held at first: 2 repeats the first
  // count, 5 corrects it. After a lost reply the stock has already changed; after a 504 it has
  // not. The client cannot tell these apart, and both must end at the same figure.
  test.each([
    ["the reply was lost", { lost: true }, 2],
    ["the request was lost", { refuse: { status: 504 } }, 2],
    ["it was corrected after a lost reply", { lost: true }, 5],
    ["it was corrected after a lost request", { refuse: { status: 504 } }, 5],
  ])("counts its stock from what the branches held, also when %s", async (_, fault, more) => {
    const [held, heldThere] = [await stockOf(4), await stockOf(4, 2)];
    const { save } = await open(4);
    // This row is equal in both saves, so its 7 must be added once, whatever happens to the other
    // branch.
    const there = { branchId: 2, quantity: heldThere + 7, baseline: heldThere };
    const counted = (quantity: number) => ({ stock: [{ branchId: 1, quantity, baseline: held }, there] });
    app.service.next("/v0/inventory/adjust", fault);
    await expect(save(counted(held + 2))).rejects.toBeDefined();
    await save(counted(held + more));
    // If the first reply was lost, the branch already holds 2 more. A second count of 5 more must
    // then end at `held + 5`, not at `held + 7`.
    expect([await stockOf(4), await stockOf(4, 2)]).toEqual([held + more, heldThere + 7]);
  });

  test("has a single change of its stock counted once when the reply is lost", async () => {
    const held = await stockOf(4);
    const { product } = await open(4);
    const change = mountHook(() => useStockChange(product)).current;
    // The retry passes the same old `held`, although the service has already added the 2. The
    // result must be `held + 2`, not `held + 4`.
    const wanted = { branchId: 1, variantId: undefined, held, wanted: held + 2 };
    app.service.next("/v0/inventory/adjust", { lost: true });
    await expect(change(wanted)).rejects.toBeDefined();
    await change(wanted);
    expect(await stockOf(4)).toBe(held + 2);
  });

  test("can be corrected in the middle of a save, until something was counted", async () => {
    const { save, since } = await open(4);
    const held = await stockOf(4);
    app.service.next("/v0/products/4/price", { refuse: "قیمت بسته است" });
    const changes = { title: "زودپز بزرگ", price: 1 };
    await expect(save(changes)).rejects.toThrow("قیمت بسته است");
    // The name has been saved by now, so a price mode can no longer be chosen.
    await expect(save(changes, "detach-product")).rejects.toThrow("شیوه ذخیره قیمت قبلاً انتخاب شده");
    app.service.next("/v0/products/4/price", { lost: true });
    await expect(save(changes)).rejects.toBeDefined();
    // The name is written by the first attempt and is not sent again by the later ones.
    expect(writes(since).filter((call) => call === "PATCH /v0/products/4")).toHaveLength(1);

    // The specs come after the stock, so this refusal stops the save when the stock has already
    // been counted.
    app.service.next("/v0/products/4/specs", { refuse: "مشخصات بسته است" });
    const stock = [{ branchId: 1, quantity: held + 2, baseline: held }];
    const corrected = { ...changes, price: 2, stock, specs: [] };
    await expect(save(corrected)).rejects.toThrow("مشخصات بسته است");
    // The corrected price 2 was accepted, because no stock had been counted when the correction
    // came in.
    expect(named("زودپز بزرگ")[0].variants[0].prices[0].price).toBe(2);
    // From here on the stock has been counted, and a payload with other content is refused.
    await expect(save({ ...corrected, price: 3 })).rejects.toThrow("بخشی از تغییرات ذخیره شده است");
    app.service.next("/v0/products/4/specs", { refuse: "مشخصات بسته است" });
    // The same count typed against the new stock: the baseline is now `held + 2`. It must pass as
    // the same save, which the error of the specs step shows.
    const typedAgain = { ...corrected, stock: [{ ...stock[0], baseline: held + 2 }] };
    await expect(save(typedAgain)).rejects.toThrow("مشخصات بسته است");
    await save(corrected);
    // Four saves asked for this count, but the 2 were added once.
    expect(await stockOf(4)).toBe(held + 2);
  });

  test.each([4, 1])("product %i gets back a price that may have been changed by mistake", async (id) => {
    const { values, save } = await open(id);
    const [first, ...others] = values.variants;
    // Product 4 has no variants in the form, so its own price is changed; for product 1 it is the
    // price of the first variant.
    const mistake = first ? { variants: [{ ...first, price: 5 }, ...others] } : { price: 5 };
    app.service.next(first ? "/v0/products/variants/10/price" : "/v0/products/4/price", { lost: true });
    await expect(save(mistake)).rejects.toBeDefined();
    // The price 5 may have been stored, as its reply was lost. This save holds the original price,
    // equal to the snapshot, and must still write it back instead of skipping it as unchanged.
    await save({ title: "نام تازه" });
    expect(named("نام تازه")[0].variants[0].prices[0].price).toBe((first ?? values).price);
  });

  test("switches off a variant that was taken away, and makes a new one once", async () => {
    const { values, save } = await open(1);
    const [red, ...others] = values.variants;
    // Leaves out the first variant and adds a new one with a price and stock.
    const variants = [...others, colour("بنفش", { price: 5, ...inBranch([1, 3]) })];
    // The new variant is created but its reply is lost, so the retry must not create another.
    app.service.next("/v0/products/1/variants", { method: "POST", lost: true });
    await expect(save({ variants })).rejects.toBeDefined();
    await save({ variants });
    const saved = shelf().products.find((one) => one.id === 1)?.variants ?? [];
    expect(saved.find((one) => one.id === red.id)).toMatchObject({ active: false });
    // `toMatchObject` also compares the length of the list, so a second variant of this colour
    // would fail the test. The empty object accepts whatever branch 2 holds.
    expect(saved.filter((one) => one.attributes[0].value === "بنفش")).toMatchObject([
      { prices: [{ price: 5 }], stock: [{ branchId: 1, quantity: 3 }, {}] },
    ]);
  });
});
