/*
 * Draws one gallery photo in a full-screen modal, with a close button on top. The `photo` prop is
 * both content and open state: null hides the modal, and the parent has to clear it in `onClose`.
 */
import { Image } from "expo-image";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Icon } from "@/ui/icon";
import { FastModal } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { type BusinessGalleryPhoto, resolveBusinessGalleryPhotoUrl } from "./gallery-photos";

type PhotoPreviewProps = { photo: BusinessGalleryPhoto | null; onClose: () => void };

/** Shows one picture full screen. */
export function PhotoPreview({ photo, onClose }: PhotoPreviewProps) {
  // The modal extends under the status bar, so the button adds this inset to its own margin of 10.
  const { top } = useSafeAreaInsets();
  // An empty address, which is also what a null photo gives, leads to the text below instead of an
  // image.
  const url = photo ? resolveBusinessGalleryPhotoUrl(photo, "full") : "";
  return (
    <FastModal
      visible={photo !== null}
      variant="fullscreen"
      backdropOpacity={0}
      statusBarTranslucent
      onRequestClose={onClose}
    >
      <View className="flex-1 items-center justify-center" style={{ backgroundColor: "rgba(0, 0, 0, 0.92)" }}>
        {url ? (
          <Image source={{ uri: url }} contentFit="contain" style={{ width: "100%", height: "80%" }} />
        ) : (
          <Text className="text-white">نمایش تصویر ممکن نیست</Text>
        )}
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن"
          onPress={onClose}
          className="absolute right-4 size-10 items-center justify-center rounded-full bg-black/40 active:opacity-60"
          style={{ top: top + 10 }}
        >
          <Icon as={X} color="#ffffff" />
        </Pressable>
      </View>
    </FastModal>
  );
}
