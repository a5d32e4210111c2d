/*
 * Combines the gallery grid, the picture picker, the upload and the preview on one screen. A
 * picked picture goes through `add` to the upload mutation, which makes the list load again, so
 * nothing here inserts it into the grid. Pressing a photo stores it in state for the preview, and
 * closing the preview sets that state back to null.
 */
import Images from "lucide-react-native/icons/images";
import { type ComponentProps, useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { PermissionKey } from "@/domain/access/permissions";
import { AppButton } from "@/ui/app-button";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader } from "@/ui/header/screen-header";
import { ListFailure } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { ImagePickerBottomSheet, type ImagePickerResult } from "../pictures/image-picker-bottom-sheet";
import { useBusinessGalleryList, useUploadBusinessGalleryPhoto } from "./api";
import { BusinessPhotoGallery } from "./business-photo-gallery";
import { useGalleryListProps } from "./gallery-list-props";
import { type BusinessGalleryPhoto, flattenBusinessGalleryPages } from "./gallery-photos";
import { PhotoPreview } from "./photo-preview";

/**
 * The page passes these to `canAny`, so holding one of them is enough to see the upload button.
 */
export const GALLERY_UPLOAD_PERMISSIONS: PermissionKey[] = [
  "products.content",
  "products.create",
  "chat.use",
  "website.pages",
  "website.blog",
  "website.seo",
  "website.theme",
];

/** Shows all pictures of the business. Users with permission can upload more. */
export function GalleryPage() {
  const goBack = useSafeBack();
  const { unknown, canAny } = usePermissions();
  const list = useBusinessGalleryList();
  // Supplies the grid's loading, paging and refresh props, and the failure view reuses its
  // refresh, so both run the same refetch.
  const grid = useGalleryListProps(list);
  const upload = useUploadBusinessGalleryPhoto();
  const [previewed, setPreviewed] = useState<BusinessGalleryPhoto | null>(null);
  const [isPickerOpen, setIsPickerOpen] = useState(false);
  // If the permissions could not be loaded, let the user try, because the server checks them anyway.
  const mayUpload = unknown || canAny(GALLERY_UPLOAD_PERMISSIONS);

  // A result that is not an image ends here without a message. A failed upload makes `mutateAsync`
  // reject, and the catch turns that into a toast; the success toast waits until the mutation has
  // also refreshed the lists.
  const add = async (result: ImagePickerResult) => {
    if (result.kind !== "image") return;
    try {
      await upload.mutateAsync(result.selection);
      Toast.show({ type: "success", text1: "موفق", text2: "تصویر با موفقیت آپلود شد" });
    } catch (error) {
      const text2 = getUserFacingErrorMessage(error, "خطا در آپلود تصویر");
      Toast.show({ type: "error", text1: "خطا", text2 });
    }
  };

  // The failure view replaces the grid only while no data has been loaded. If a later page or a
  // refresh fails, the earlier pages are still there and stay on screen. The button and the picker
  // both receive the pending state, because the picker is a second way to start an upload.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader rightAction={<HeaderBackButton onPress={goBack} />} centerContent={<Title />} />
      {mayUpload ? (
        <View className="flex-row-reverse px-4 pt-3">
          <UploadAction
            label="افزودن تصویر"
            disabled={upload.isPending}
            onPress={() => setIsPickerOpen(true)}
          />
        </View>
      ) : null}
      {list.isError && !list.data ? (
        <ListFailure
          error={list.error}
          refresh={{ isRefreshing: grid.refreshing, refresh: grid.onRefresh }}
        />
      ) : (
        <BusinessPhotoGallery
          mode="full"
          numColumns={3}
          photos={flattenBusinessGalleryPages(list.data?.pages)}
          {...grid}
          onPhotoPress={setPreviewed}
        />
      )}
      <ImagePickerBottomSheet
        title="افزودن تصویر به گالری"
        isOpen={isPickerOpen}
        onOpenChange={setIsPickerOpen}
        onSelect={add}
        disabled={upload.isPending}
      />
      <PhotoPreview photo={previewed} onClose={() => setPreviewed(null)} />
    </View>
  );
}

const Title = () => (
  <View className="items-center">
    <Text accessibilityRole="header" className="font-medium text-[16px] leading-[24px]">
      گالری
    </Text>
    <Text className="text-[11px] text-muted-foreground leading-[16px]">آرشیو تصاویر کسب‌وکار</Text>
  </View>
);

/**
 * The type admits just three props, so callers cannot change the variant or the icon, although the
 * props are spread last.
 */
export const UploadAction = (
  props: Pick<ComponentProps<typeof AppButton>, "label" | "disabled" | "onPress">,
) => <AppButton variant="secondary" icon={Images} {...props} />;
