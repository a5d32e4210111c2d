/*
 * Registers the routes for units, currencies and categories by describing each kind to
 * `simpleRecords`. The `read` functions check a body, merged with the old record on a change, and
 * return either the fields to store or a message. The `inUse` functions block deletion while
 * something still refers to the record. References are counted from the catalogue on each request,
 * so no counters need to be kept in step.
 */
import type { Ctx, Feature } from "../context";
import { moneyOf } from "../money";
import { textOf } from "../reply";
import { type Category, catalogOf } from "./records";
import { simpleRecords } from "./simple-records";

const KINDS = ["COUNT", "WEIGHT", "LENGTH", "VOLUME"];
const CURRENCY_TYPES = ["FIAT", "CRYPTO", "COMMODITY"];

/**
 * Returns a count: the `inUse` checks use it as a yes or no, and `showCategory` shows the number.
 */
const productsWith = (
  c: Ctx,
  isMeant: (product: ReturnType<typeof catalogOf>["products"][number]) => boolean,
) => catalogOf(c.var).products.filter(isMeant).length;

/** Units, currencies and categories, which products refer to. */
export const vocabulary: Feature = (app) => {
  simpleRecords(app, {
    path: "/v0/units",
    title: "واحد",
    // Must return the stored array itself, because `simpleRecords` pushes to it and splices it.
    list: (c) => catalogOf(c.var).units,
    read(_c, body, old) {
      // With neither a new nor an old type this is the text "undefined", which `KINDS` does not
      // contain, so a new unit without a type is refused.
      const type = String(body.type ?? old?.type);
      const typeLabel = textOf(body.typeLabel ?? old?.typeLabel);
      const baseUnitLabel = textOf(body.baseUnitLabel ?? old?.baseUnitLabel);
      if (!KINDS.includes(type)) return "نوع واحد معتبر نیست";
      return typeLabel && baseUnitLabel ? { type, typeLabel, baseUnitLabel } : "نام واحد را وارد کنید";
    },
    inUse: (c, unit) =>
      productsWith(c, (one) => one.unitId === unit.id) ? "این واحد در کالاها به کار رفته است" : undefined,
    mayEdit: "products.edit",
    mayDelete: "products.delete",
  });

  simpleRecords(app, {
    path: "/v0/currencies",
    title: "ارز",
    list: (c) => catalogOf(c.var).currencies,
    read(c, body, old) {
      const [name, code, symbol] = [
        body.name ?? old?.name,
        body.code ?? old?.code,
        body.symbol ?? old?.symbol,
      ].map(textOf);
      const type = String(body.type ?? old?.type);
      if (!name || !code || !symbol || !CURRENCY_TYPES.includes(type))
        return "نام، کد و نماد ارز را وارد کنید";
      // A changed currency may keep its own code. For a new one `old` is undefined, so every
      // currency is compared.
      const isTaken = catalogOf(c.var).currencies.some((one) => one.code === code && one.id !== old?.id);
      // The precision is not read from the body: a change keeps the old one and a new currency
      // gets 2.
      return isTaken
        ? "ارزی با این کد ثبت شده است"
        : { name, code, symbol, type, precision: old?.precision ?? 2 };
    },
    inUse(c, currency) {
      // Checked apart from the prices, because the business currency must stay even when no
      // product is priced in it.
      if (moneyOf(c.var).businessCurrencyId === currency.id) return "این ارز واحد پول فروشگاه است";
      const isPrice = (price: { currencyId: number }) => price.currencyId === currency.id;
      return productsWith(c, (one) => one.variants.some((variant) => variant.prices.some(isPrice)))
        ? "قیمت کالاهایی به این ارز است"
        : undefined;
    },
    mayEdit: "settings.currencies",
    mayDelete: "settings.currencies",
  });

  simpleRecords(app, {
    path: "/v0/categories",
    title: "دسته‌بندی",
    list: (c) => catalogOf(c.var).categories,
    show: showCategory,
    read: readCategory,
    inUse(c, category) {
      if (productsWith(c, (one) => one.categoryIds.includes(category.id))) return "این دسته کالا دارد";
      // Looking at direct children is enough, since deeper descendants imply at least one child.
      const hasChildren = catalogOf(c.var).categories.some((one) => one.parentId === category.id);
      return hasChildren ? "این دسته زیردسته دارد" : undefined;
    },
    mayEdit: "products.categories",
    mayDelete: "products.delete",
  });
};

/**
 * Parent and children are given one level deep, as stored records. The product count covers
 * products placed directly in this category, not those of its subcategories.
 */
function showCategory(c: Ctx, category: Category) {
  const { categories } = catalogOf(c.var);
  const children = categories.filter((one) => one.parentId === category.id);
  return {
    ...category,
    parent: categories.find((one) => one.id === category.parentId) ?? null,
    children,
    _count: {
      products: productsWith(c, (one) => one.categoryIds.includes(category.id)),
      children: children.length,
    },
  };
}

/**
 * Returns the fields of a new or changed category, or an error message if they are invalid. Fields that a change leaves
 * out keep their value; an empty text clears an optional one.
 */
function readCategory(
  c: Ctx,
  body: Record<string, unknown>,
  old: Category | undefined,
): Omit<Category, "id"> | string {
  const { categories } = catalogOf(c.var);
  const optional = (field: "description" | "code" | "slug") =>
    field in body ? textOf(body[field]) || null : (old?.[field] ?? null);
  const name = textOf(body.name ?? old?.name);
  if (!name) return "نام دسته‌بندی را وارد کنید";
  if (categories.some((one) => one.name === name && one.id !== old?.id)) return "دسته‌ای با این نام هست";

  // Null, 0 or text that is not a number puts the category at the top level, while a missing field
  // keeps the old parent.
  const parentId = "parentId" in body ? Number(body.parentId) || null : (old?.parentId ?? null);
  // Walks from the chosen parent up to the top. If 2 is under 1, moving 1 under 2 visits 2, then
  // 1, and is refused. The walk ends because this check keeps stored categories free of cycles. A
  // new category has no id yet, so for it the loop only checks that the parents exist.
  for (let above = parentId; above !== null; ) {
    if (above === old?.id) return "یک دسته نمی‌تواند زیر خودش باشد";
    const parent = categories.find((one) => one.id === above);
    if (!parent) return "دسته بالاتر پیدا نشد";
    above = parent.parentId;
  }
  // Only real booleans count; text such as "false" leaves the state unchanged.
  const active = typeof body.active === "boolean" ? body.active : (old?.active ?? true);
  return {
    name,
    description: optional("description"),
    code: optional("code"),
    slug: optional("slug"),
    active,
    parentId,
  };
}
