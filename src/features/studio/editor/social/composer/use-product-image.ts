/*
 * Holds the open, busy and message state of the catalog product picker and carries out the choice.
 * A chosen product is fetched first; its photo then goes into the source images and its details
 * into `products`, both tied to the same asset id. The picker closes on success, while a product
 * without a photo, a duplicate or a failed request leaves it open with a message.
 */
import { useEffect, useRef, useState } from "react";
import { getUserFacingErrorMessage } from "@/core/errors";
import { fetchStudioCatalogProduct } from "../../../catalog-products";
import { replaceImageProductContext } from "../../../drafts/social-content";
import { MAX_SOURCE_IMAGES } from "../../../uploads/upload-queue";
import type { SocialSessionView } from "../session/use-social-session";
import { productToStudioContext } from "./product-to-studio-context";
import { addSourceImage } from "./use-image-pick";

/** Lets the user add the main photo of a catalog product, together with the product's name and details. */
export function useProductImage(session: SocialSessionView) {
  const [isOpen, setIsOpen] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const [message, setMessage] = useState("");
  // Gives `addCatalogProduct` the newest session after its `await`; the `session` it closed over
  // is the one from the render in which it was called.
  const latest = useRef(session);
  // Has no dependency list, so it runs after every render and keeps the ref up to date.
  useEffect(() => {
    latest.current = session;
  });

  async function addCatalogProduct(productId: number) {
    if (isBusy || session.uploads.sourceImages.length >= MAX_SOURCE_IMAGES) return;
    setIsBusy(true);
    setMessage("");
    try {
      const product = await fetchStudioCatalogProduct(productId);
      // Read only after the fetch, so photos and product details changed in the meantime are kept
      // and not overwritten by older ones.
      const { uploads, state, set } = latest.current;
      const photo = product.primaryImage;
      if (!photo) return setMessage("این محصول تصویر فعالی ندارد؛ ابتدا برای محصول تصویر ثبت کنید.");
      if (uploads.sourceImages.some(({ id }) => id === photo.assetId)) {
        return setMessage("تصویر این محصول قبلاً انتخاب شده است.");
      }
      // Another photo may have taken the last place while the product was loading.
      if (uploads.sourceImages.length >= MAX_SOURCE_IMAGES) return setIsOpen(false);
      addSourceImage(uploads, { id: photo.assetId, url: photo.url });
      const context = productToStudioContext(product, photo.assetId);
      set({ products: replaceImageProductContext(state.products, photo.assetId, context) });
      setIsOpen(false);
    } catch (error) {
      setMessage(getUserFacingErrorMessage(error, "افزودن محصول از فهرست ناموفق بود."));
    } finally {
      // Also runs after the early returns above, so no outcome leaves the picker busy.
      setIsBusy(false);
    }
  }

  return {
    isOpen,
    isBusy,
    message,
    // Clears the message of an earlier attempt, which closing leaves in place.
    open() {
      setMessage("");
      setIsOpen(true);
    },
    close: () => setIsOpen(false),
    addCatalogProduct,
  };
}

export type ProductImage = ReturnType<typeof useProductImage>;
