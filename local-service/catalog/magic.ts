/*
 * Serves three suggestion routes and also registers those of `marketplace` and `enrichments`. The
 * lookup route only checks whether the catalog already holds a product. The two completion routes
 * reduce the form to one piece of text and build a suggestion from it, the product route through
 * `magicAnswer`.
 */
import { can, type Feature } from "../context";
import { bodyOf, invalid, ok, textOf } from "../reply";
import { enrichments } from "./enrichments";
import { magicAnswer } from "./magic-answer";
import { marketplace } from "./marketplace";
import { codesOf } from "./products";
import { catalogOf } from "./records";

/**
 * An upload field can arrive with an empty file, which doesn't count as a recording.
 */
const isSpoken = (voice: unknown) => voice instanceof File && voice.size > 0;

/**
 * The assistant's suggestions for product and category forms, derived from the text in the form. Without any text, a
 * recording gets a fixed suggestion; in the product form, so does a photo or barcode.
 */
export const magic: Feature = (app, shop) => {
  for (const addRoutes of [marketplace, enrichments]) addRoutes(app, shop);

  app.post("/v0/products/ai-lookup", can("products.create", "products.edit"), async (c) => {
    const body = await bodyOf(c);
    const [barcode, title] = [textOf(body.barcode), textOf(body.title)];
    if (!barcode && !title) return invalid(c, "نام یا بارکد کالا را بنویسید");
    const isUrl = /^https?:/.test(title);
    // A barcode takes precedence over a title. Titles are lowercased so that case makes no
    // difference to the key, while a URL keeps its case because its path can depend on it.
    const identityKey = barcode
      ? `barcode:${barcode}`
      : isUrl
        ? `url:${title}`
        : `title:${title.toLowerCase()}`;
    // The product being edited is left out, so that it isn't reported as its own duplicate.
    // `productId` must be a number, as ids are compared strictly.
    const known = catalogOf(c.var).products.find(
      (one) =>
        one.id !== body.productId && (one.name === title || one.variants.flatMap(codesOf).includes(barcode)),
    );
    return ok(c, { identityKey, found: known !== undefined, title: known?.name ?? null });
  });

  app.post("/v0/products/ai-complete", can("products.create", "products.edit"), async (c) => {
    const form = await c.req.parseBody();
    const hasClue = isSpoken(form.voiceFile) || textOf(form.imageAssetIds) || textOf(form.barcode);
    // The fallback name contains a word from the first entry of `KNOWN`, so a clue without a title
    // leads to that entry.
    const title = textOf(form.title) || (hasClue ? "مربای به خانگی" : "");
    if (!title) return invalid(c, "نام کالا را بنویسید، عکسی بگذارید یا صدایی ضبط کنید");
    return ok(c, magicAnswer(c, title, form.formContext), "پیشنهاد هوشمند آماده شد");
  });

  app.post("/v0/categories/ai-complete", can("products.categories"), async (c) => {
    const form = await c.req.parseBody();
    const name = textOf(form.name) || textOf(form.details) || (isSpoken(form.voiceFile) ? "لوازم قنادی" : "");
    if (!name) return invalid(c, "نام دسته را بنویسید یا بگویید چه کالاهایی در آن است");
    const suggestion = {
      name,
      description: `همه کالاهای ${name} در یک جا`,
      code: "NEW",
      slug: "new-category",
    };
    return ok(c, suggestion, "پیشنهاد هوشمند آماده شد");
  });
};
