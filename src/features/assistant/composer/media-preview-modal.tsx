/*
 * Shows one picture or a placeholder on a nearly black full-screen layer, with a close button in
 * the top corner. The parent owns the visibility: the button and the system's close request just
 * call `onClose`, and the modal stays until `visible` becomes false.
 */
import { Image } from "expo-image";
import Video from "lucide-react-native/icons/video";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Icon } from "@/ui/icon";
import { FastModal } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";

type MediaPreviewModalProps = {
  visible: boolean;
  mediaUrl: string;
  mediaType: "image" | "video";
  onClose: () => void;
};

/** Shows a picture in full screen. For videos, there is only a placeholder so far. */
export function MediaPreviewModal({ visible, mediaUrl, mediaType, onClose }: MediaPreviewModalProps) {
  // The layer reaches under the status bar, so the close button is moved down by the inset: an
  // inset of 47 puts it at 47 + 16 = 63.
  const { top } = useSafeAreaInsets();
  return (
    <FastModal
      visible={visible}
      variant="fullscreen"
      backdropOpacity={0}
      statusBarTranslucent
      onRequestClose={onClose}
    >
      <View className="flex-1 items-center justify-center" style={{ backgroundColor: "rgba(0, 0, 0, 0.95)" }}>
        {mediaType === "image" ? <Picture key={mediaUrl} url={mediaUrl} /> : <NoVideoYet />}
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="بستن"
          onPress={onClose}
          className="absolute right-4 size-11 items-center justify-center rounded-full active:opacity-60"
          style={{ top: top + 16, backgroundColor: "rgba(255, 255, 255, 0.15)" }}
        >
          <Icon as={X} color="#ffffff" />
        </Pressable>
      </View>
    </FastModal>
  );
}

/**
 * Relies on the parent using the URL as its key: a new URL mounts a new instance, whose loading
 * state starts at true again. Without the key, the spinner would not return for the next picture.
 */
function Picture({ url }: { url: string }) {
  // Ends on `onLoadEnd`, which fires after a failure as well as a success, so the spinner does not
  // turn forever.
  const [isLoading, setIsLoading] = useState(true);
  return (
    <>
      <Image
        source={{ uri: url }}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
        onLoadEnd={() => setIsLoading(false)}
      />
      {isLoading ? <ActivityIndicator size="large" color="#ffffff" /> : null}
    </>
  );
}

const NoVideoYet = () => (
  <View className="items-center gap-3 rounded-2xl border border-white/40 border-dashed p-8">
    <Icon as={Video} size={40} color="#ffffff" />
    <Text className="text-white">نمایش ویدیو به‌زودی اضافه می‌شود</Text>
  </View>
);
