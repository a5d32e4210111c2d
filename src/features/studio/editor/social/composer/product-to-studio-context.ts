import type { StudioProductContext } from "@/domain/studio/run";
import type { StudioCatalogProduct } from "../../../catalog-products";

/** Returns the details of a photo's product for the server: the description without HTML, then the specifications. */
export function productToStudioContext(
  { id, name, description, specs = [] }: StudioCatalogProduct,
  imageId: string,
): StudioProductContext {
  const text = (description ?? "").replace(/<[^>]*>/g, " ").trim();
  const details = [text, ...specs.map(({ label, value }) => `${label}: ${value}`)].filter(Boolean).join("\n");
  return { productId: id, name, details, inputAssetIds: [imageId] };
}
