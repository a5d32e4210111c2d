/*
 * Fetches active products, as a searched page or one by id, and checks the server's answer before
 * the rest of the studio uses it. Both requests go through `fetchStudio` with the same product
 * parser, so a product has the same shape whichever way it was loaded. Unreadable required fields
 * throw, while a missing photo becomes null.
 */
import { asRecord } from "@/core/errors";
import { list, record } from "@/core/http/shape";
import { fetchStudio } from "./requests";

/** A product as a source of photos and text. */
export type StudioCatalogProduct = {
  id: number;
  name: string;
  /** As stored on the server, so it may contain HTML. */
  description?: string | null;
  specs?: { label: string; value: string }[];
  /** The first active photo, or null if there is none. */
  primaryImage: { assetId: string; url: string; thumbnailUrl: string } | null;
};

/**
 * Rejects 0, fractions and numeric strings such as "12".
 */
const isProductId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) >= 1;

const FAILED = "دریافت محصولات ناموفق بود";

export async function fetchStudioCatalogProducts(search = ""): Promise<StudioCatalogProduct[]> {
  // Replace "|", because the server would read it as "or".
  const query = search.trim().replaceAll("|", " ");
  // A search of " a|b " becomes "a b" and is sent as `&q=a%20b`; a blank search leaves the
  // parameter out.
  const q = query ? `&q=${encodeURIComponent(query)}` : "";
  // Asks for at most 80 products, and no further page is requested here.
  const path = `/v0/products/page?limit=80&status=active${q}`;
  const { items } = await fetchStudio(path, { method: "GET" }, FAILED, readPage);
  return items;
}

export async function fetchStudioCatalogProduct(id: number): Promise<StudioCatalogProduct> {
  // Rejects before any request is sent.
  if (!isProductId(id)) throw new Error("شناسه محصول معتبر نیست.");
  return fetchStudio(`/v0/products/${id}`, { method: "GET" }, FAILED, parseStudioCatalogProduct);
}

const readPage = record<{ items: StudioCatalogProduct[] }>({ items: list(parseStudioCatalogProduct) });

/**
 * Optional fields are left out when absent or of another type, but a null `description` is kept.
 * One malformed entry in `specs` makes the whole product fail.
 */
export function parseStudioCatalogProduct(value: unknown): StudioCatalogProduct {
  const product = asRecord(value);
  if (!product || !isProductId(product.id) || typeof product.name !== "string") {
    throw new Error("اطلاعات محصول قابل خواندن نیست؛ دوباره تلاش کنید.");
  }
  const { id, name, description, specs } = product;
  return {
    id,
    name,
    ...(typeof description === "string" || description === null ? { description } : {}),
    ...(Array.isArray(specs) ? { specs: specs.map(parseSpec) } : {}),
    primaryImage: findPhoto(product),
  };
}

function parseSpec(value: unknown): { label: string; value: string } {
  const spec = asRecord(value);
  if (typeof spec?.label !== "string" || typeof spec.value !== "string") {
    throw new Error("مشخصات محصول قابل خواندن نیست؛ دوباره تلاش کنید.");
  }
  return { label: spec.label, value: spec.value };
}

/**
 * Takes the first entry that is not a video, not explicitly inactive and has an asset record; an
 * entry without `isActive` counts as active. The product's `imageUrl` stands in only for a missing
 * asset URL: without an asset id the result is null, even if there is a URL.
 */
function findPhoto({ assets, imageUrl }: Record<string, unknown>): StudioCatalogProduct["primaryImage"] {
  const entry = (Array.isArray(assets) ? assets : [])
    .map(asRecord)
    .find((one) => one && one.type !== "VIDEO" && one.isActive !== false && asRecord(one.asset));
  const asset = asRecord(entry?.asset);
  const assetId = [entry?.assetId, asset?.id].find(isText);
  const url = [asset?.url, imageUrl].find(isText);
  if (!assetId || !url) return null;
  // The full picture doubles as the thumbnail when there is none.
  return { assetId, url, thumbnailUrl: isText(asset?.thumbUrl) ? asset.thumbUrl : url };
}

const isText = (value: unknown): value is string => typeof value === "string";
