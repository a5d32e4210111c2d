import {
  type ProductInput,
  type ProductPriceInput,
  useCreateProduct,
  useUpdateProduct,
  useUpsertProductPrice,
} from "@/records/products/api";
import {
  type BindPresetInput,
  useBindVariantPreset,
  useWriteVariantPriceToPreset,
  type VariantPriceInput,
} from "../variants/api";
import { readSavedProduct, type SavedProductRef } from "./save-steps";
import type { SpecInput } from "./specs";
import { useSetProductSpecs } from "./specs-api";

/**
 * The requests of a save that run as mutations, which show their errors to the user. All except `createProduct` also
 * refetch the data that they change, but not the product lists, which are refetched after the whole save.
 */
export type ProductSaveRequests = {
  createProduct: (input: ProductInput) => Promise<{ payload: SavedProductRef }>;
  updateProduct: (input: ProductInput & { id: number }) => Promise<unknown>;
  upsertPrice: (input: ProductPriceInput) => Promise<unknown>;
  setSpecs: (input: { productId: number; specs: SpecInput[] }) => Promise<unknown>;
  bindPreset: (input: BindPresetInput) => Promise<unknown>;
  writePriceToPreset: (input: VariantPriceInput) => Promise<unknown>;
};

export function useProductSaveRequests(): ProductSaveRequests {
  return {
    createProduct: useCreateProduct(readSavedProduct).mutateAsync,
    updateProduct: useUpdateProduct().mutateAsync,
    upsertPrice: useUpsertProductPrice().mutateAsync,
    setSpecs: useSetProductSpecs().mutateAsync,
    bindPreset: useBindVariantPreset().mutateAsync,
    writePriceToPreset: useWriteVariantPriceToPreset().mutateAsync,
  };
}
