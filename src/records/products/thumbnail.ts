import { asRecord } from "@/core/errors";
import { getSquareProductImageUrl, parseThumbnail } from "@/core/images";
import type { ProductRecord } from "@/domain/catalog/product-record";

/** Returns the URL of the picture that lists show for a product, possibly in full size. Null if it has no picture. */
export function getProductThumbnailUrl(product: Pick<ProductRecord, "assets" | "imageUrl">): string | null {
  const asset = product.assets?.[0]?.asset;
  if (asset?.thumbnailUrls?.length) return getSquareProductImageUrl(asset) ?? asset.thumbnailUrls[0];
  return asset?.url || storedThumbnailUrl(asset?.thumbnails ?? []) || product.imageUrl || null;
}

function storedThumbnailUrl(stored: string[]): string | undefined {
  const entries = stored.map((text) => asRecord(parseThumbnail(text)));
  const small = entries.find((entry) => entry?.kind === "s" && isWebAddress(entry.object));
  return [small?.object, entries[0]?.object].find(isWebAddress);
}

const isWebAddress = (address: unknown): address is string =>
  typeof address === "string" && /^https?:\/\//i.test(address);
