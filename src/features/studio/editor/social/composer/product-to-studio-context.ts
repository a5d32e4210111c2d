import type { StudioProductContext } from "@/domain/studio/run";
import type { StudioCatalogProduct } from "../../../catalog-products";

/** What the server is told of a product in a photo: its description without markup, then its specifications. */
export function productToStudioContext(
  { id, name, description, specs = [] }: StudioCatalogProduct,
  imageId: string,
): StudioProductContext {
  const text = (description ?? "").replace(/<[^>]*>/g, " ").trim();
  const details = [text, ...specs.map(({ label, value }) => `${label}: ${value}`)].filter(Boolean).join("\n");
  return { productId: id, name, details, inputAssetIds: [imageId] };
}
