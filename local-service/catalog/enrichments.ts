/*
 * Offers ready-made improvements to sparsely described products and lets the user apply or dismiss
 * them. Each row of suggestions that finds its product becomes an enrichment with a list of
 * changes, and each change knows how to read the present value and how to write the proposed one.
 * An enrichment starts as READY and leaves the waiting list once its status becomes APPLIED or
 * DISMISSED. Status and product edits are made in place on the records of the place.
 */
import { type Ctx, can, type Feature } from "../context";
import { pictureUrl } from "../files";
import { bodyOf, notFound, ok } from "../reply";
import { type Place, records } from "../shop";
import { catalogOf, type Product } from "./records";

/**
 * The two functions stay on the server. The app sees the remaining fields and sends back the ids
 * of the changes it accepts.
 */
interface Change {
  id: string;
  group: string;
  label: string;
  proposedLabel: string;
  current: (product: Product) => string;
  apply: (product: Product) => void;
}

interface Enrichment {
  id: number;
  productId: number;
  status: "READY" | "APPLIED" | "DISMISSED";
  proposedName: string;
  changes: Change[];
}

const INFORMATION = "اطلاعات محصول";
const SPECS = "مشخصات";

const spec = (label: string, value: string): Change => ({
  id: `spec-${label}`,
  group: SPECS,
  label,
  proposedLabel: value,
  current: ({ specs }) => specs.find((one) => one.label === label)?.value ?? "وارد نشده",
  apply: (product) => {
    // Drops an entry with the same label before adding the new one at the end, so applying a
    // change twice leaves a single entry.
    product.specs = [...product.specs.filter((one) => one.label !== label), { label, value }];
  },
});

/** Suggested full names and specs for products that were added in a hurry at the till. */
const ROWS: [name: string, fullName: string, specs: [string, string][]][] = [
  [
    "مربای بهارنارنج",
    "مربای بهارنارنج خانگی شمال، شیشه ۳۵۰ گرمی",
    [
      ["وزن خالص", "۳۵۰ گرم"],
      ["نگهداری", "پس از بازکردن در یخچال"],
    ],
  ],
  ["ارده کنجد", "ارده کنجد سنتی اردکان، ۴۰۰ گرمی", [["وزن خالص", "۴۰۰ گرم"]]],
];

const enrichmentsOf = records("enrichments", (place) =>
  ROWS.flatMap(([name, proposedName, specs], index): Enrichment[] => {
    // Matched by exact name, the one moment when the name matters; afterwards the product id is
    // used, since applying a suggestion may rename the product.
    const product = catalogOf(place).products.find((one) => one.name === name);
    if (!product) return [];
    const renaming: Change = {
      id: "name",
      group: INFORMATION,
      label: "نام محصول",
      proposedLabel: proposedName,
      current: (one) => one.name,
      apply: (one) => {
        one.name = proposedName;
      },
    };
    const changes = [renaming, ...specs.map(([label, value]) => spec(label, value))];
    // The id comes from the row's position, not from the number of products found: if the first
    // product is missing, the second row still gets id 2.
    return [{ id: index + 1, productId: product.id, status: "READY", proposedName, changes }];
  }),
);

/**
 * Exported with a plain place as its argument, so the waiting suggestions can be read outside a
 * request.
 */
export const waitingEnrichments = (place: Place) =>
  enrichmentsOf(place).filter(({ status }) => status === "READY");

/**
 * Looked up anew for each request, so the result is undefined once the product is gone from the
 * catalogue.
 */
const productOf = (c: Ctx, { productId }: Enrichment) =>
  catalogOf(c.var).products.find((one) => one.id === productId);
const imageOf = (c: Ctx, product: Product | undefined) => product?.picture && pictureUrl(c, product.picture);

/** Suggestions that the service makes by itself for products that were created with only a few details. */
export const enrichments: Feature = (app) => {
  // Finds enrichments in any status. An id that is not a number becomes NaN, which equals nothing,
  // and so ends as not found.
  const find = (c: Ctx) => enrichmentsOf(c.var).find((one) => one.id === Number(c.req.param("id")));

  app.get("/v0/product-enrichments", can("products.content"), (c) => {
    const items = waitingEnrichments(c.var).map((one) => {
      const product = productOf(c, one);
      return {
        id: one.id,
        productName: product?.name ?? "",
        proposedName: one.proposedName,
        imageUrl: imageOf(c, product) ?? null,
        fieldLabels: one.changes.map(({ label }) => label),
      };
    });
    return ok(c, { items, total: items.length });
  });

  app.get("/v0/product-enrichments/:id", can("products.content"), (c) => {
    const enrichment = find(c);
    const product = enrichment && productOf(c, enrichment);
    if (!product) return notFound(c, "پیشنهاد تکمیل این کالا");
    const url = imageOf(c, product);
    // Rows are sent only while the suggestion is READY. The functions are taken out of each
    // change, and currentLabel is worked out now, so it shows edits made to the product in the
    // meantime.
    return ok(c, {
      status: enrichment.status,
      productName: product.name,
      barcode: product.variants[0]?.primaryBarcode ?? "",
      images: url ? [{ url, thumbnailUrl: null }] : [],
      webSources: [{ url: "https://www.example.com/products", title: "" }],
      rows:
        enrichment.status === "READY"
          ? enrichment.changes.map(({ current, apply: _, ...change }) => ({
              ...change,
              currentLabel: current(product),
            }))
          : [],
    });
  });

  app.post("/v0/product-enrichments/:id/apply", can("products.content"), async (c) => {
    const enrichment = find(c);
    const product = enrichment && productOf(c, enrichment);
    if (!product) return notFound(c, "پیشنهاد تکمیل این کالا");
    const { changeIds } = await bodyOf(c);
    // Unknown ids are ignored, and a changeIds that is not an array selects nothing. The changes
    // run in their listed order, whatever order the ids came in.
    const applied = enrichment.changes.filter(({ id }) => Array.isArray(changeIds) && changeIds.includes(id));
    for (const change of applied) change.apply(product);
    // Closes the whole suggestion, even if only some of its changes were accepted.
    enrichment.status = "APPLIED";
    return ok(c, { applied: applied.map(({ id }) => id), productId: product.id });
  });

  app.post("/v0/product-enrichments/:id/dismiss", can("products.content"), (c) => {
    const enrichment = find(c);
    // Needs no product, so a suggestion can be dismissed after its product has been deleted.
    if (!enrichment) return notFound(c, "پیشنهاد تکمیل این کالا");
    enrichment.status = "DISMISSED";
    return ok(c, { id: enrichment.id });
  });
};
