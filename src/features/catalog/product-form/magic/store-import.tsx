import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { Pressable } from "react-native";
import { logError } from "@/core/log";
import { useProductData } from "@/core/product-data-store";
import { faNumber } from "@/domain/text/fa-number";
import { useAssetStore } from "@/media/uploads/asset-store";
import { Icon } from "@/ui/icon";
import { Toast } from "@/ui/toast";
import { useIsMounted } from "@/ui/use-is-mounted";
import { type CrawlerProduct, useProductCrawlerSettings } from "../../magic/import/api";
import { CrawlerImportSheet } from "../../magic/import/crawler-import-sheet";
import { downloadImagesToLocal } from "../../magic/import/download-images";
import type { ProductFieldAccess } from "../field-access";
import type { ProductFormState } from "../use-product-form";
import { withImportedProduct } from "./apply-import";

type StoreImportProps = { form: ProductFormState; fieldAccess: ProductFieldAccess };

/**
 * Fills the form's empty fields from a marketplace listing, and adds the listing's images. Hidden if the business has
 * disabled this import, and until its settings have loaded.
 */
export function StoreImport({ form, fieldAccess }: StoreImportProps) {
  const { categories } = useProductData();
  const { data: settings } = useProductCrawlerSettings();
  const [isOpen, setOpen] = useState(false);
  const { values, setValues, uploads, ownerKey } = form;
  const isMounted = useIsMounted();
  if (!settings || settings.enabled === false) return null;

  const addImages = async (addresses: string[]) => {
    const images = await downloadImagesToLocal(addresses);
    // After the form has closed, the images would be uploaded for nothing, or appear when the product is reopened.
    if (!isMounted()) return;
    await Promise.all(images.map(({ uri, name, mimeType }) => uploads.addImage(uri, name, mimeType)));
    const { chats } = useAssetStore.getState();
    const isUploaded = ({ uri }: { uri: string }) =>
      chats[ownerKey]?.assets.some((asset) => asset.uri === uri && asset.status === "uploaded");
    const count = images.filter(isUploaded).length;
    if (count === 0) return;
    const text2 = `${faNumber(count)} تصویر از منبع در حال آپلود است`;
    Toast.show({ type: "success", text1: "تصاویر اضافه شد", text2 });
  };
  const apply = (product: CrawlerProduct) => {
    const context = { fieldAccess, categories };
    if (withImportedProduct(values, product, context) === values) {
      Toast.show({ type: "info", text1: "بدون تغییر", text2: "موردی برای اعمال پیدا نشد" });
    } else {
      setValues((held) => withImportedProduct(held, product, context));
      Toast.show({ type: "success", text1: "اعمال شد", text2: "اطلاعات محصول از منبع روی فرم اعمال شد" });
    }
    addImages(product.imageUrls).catch((error) =>
      logError("[ProductForm] Crawler image import failed:", error),
    );
  };

  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="دریافت از فروشگاه"
        onPress={() => setOpen(true)}
        className="size-10 items-center justify-center rounded-full border border-border active:opacity-70"
      >
        <Icon as={Store} color="accent" />
      </Pressable>
      <CrawlerImportSheet isOpen={isOpen} onClose={() => setOpen(false)} onApply={apply} />
    </>
  );
}
