import { useNavigation } from "expo-router";
import type { ProductAssetLink } from "@/domain/catalog/product-record";
import type { StudioAsset } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { useProductImageDraftStore } from "./image-draft-store";

/** Hands a finished picture to the product's form, which has opened the editor, and returns to it. */
export function useGiveToProduct(productId: string) {
  const navigation = useNavigation();
  const goBack = useSafeBack("/studio");
  return ({ id, url }: StudioAsset, imageType: ProductAssetLink["imageType"]) => {
    // A second press would leave the product's form too.
    if (!navigation.isFocused()) return;
    useProductImageDraftStore.getState().enqueueProductImage({
      productId,
      image: { assetId: id, uri: url, imageType, imageTitle: null, isActive: true },
    });
    Toast.show({ type: "success", text1: "افزوده شد", text2: "تصویر به عکس‌های محصول اضافه شد." });
    goBack();
  };
}
