import { useEffect, useEffectEvent } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioProductContext } from "@/domain/studio/run";
import { fetchStudioCatalogProduct } from "../../../catalog-products";
import { positiveId } from "../../../positive-id";
import { productToStudioContext } from "./product-to-studio-context";

type SourceProductOptions = {
  sourceProductId?: string;
  /** Id of the photo that the editor was opened with. Null if there is none or it is not among the current photos. */
  photoId: string | null;
  products: StudioProductContext[];
  onFound: (context: StudioProductContext) => void;
  onFailure: (message: string) => void;
};

/**
 * Loads the product that the editor was opened for, and passes its name and details to `onFound` as the description of
 * the photo `photoId`. Does nothing if `products` already has entries.
 */
export function useSourceProduct({ sourceProductId, photoId, ...now }: SourceProductOptions): void {
  const productId = positiveId(sourceProductId);
  const isDescribed = useEffectEvent(() => now.products.length > 0);
  const fill = useEffectEvent((context: StudioProductContext) => {
    const [photo] = context.inputAssetIds;
    if (now.products.some(({ inputAssetIds }) => inputAssetIds.includes(photo))) return;
    now.onFound(context);
  });
  const fail = useEffectEvent((error: unknown) =>
    now.onFailure(getUserFacingErrorMessage(error, "مشخصات محصول را وارد کنید")),
  );

  useEffect(() => {
    if (!productId || !photoId || isDescribed()) return;
    let isLate = false;
    fetchStudioCatalogProduct(productId)
      .then((product) => !isLate && fill(productToStudioContext(product, photoId)))
      .catch((error) => !isLate && fail(error));
    return () => {
      isLate = true;
    };
  }, [productId, photoId]);
}
