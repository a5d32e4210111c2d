import { useNavigation } from "expo-router";
import type { ProductAssetLink } from "@/domain/catalog/product-record";
import type { StudioAsset } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { useProductImageDraftStore } from "./image-draft-store";

/** Returns a function that adds a finished picture to the product form that opened the studio, and goes back there. */
export function useGiveToProduct(productId: string) {
  const navigation = useNavigation();
  const goBack = useSafeBack("/studio");
  return ({ id, url }: StudioAsset, imageType: ProductAssetLink["imageType"]) => {
    // Ignore a second tap: it would also close the product form.
    if (!navigation.isFocused()) return;
    useProductImageDraftStore.getState().enqueueProductImage({
      productId,
      image: { assetId: id, uri: url, imageType, imageTitle: null, isActive: true },
    });
    Toast.show({ type: "success", text1: "افزوده شد", text2: "تصویر به عکس‌های محصول اضافه شد." });
    goBack();
  };
}
