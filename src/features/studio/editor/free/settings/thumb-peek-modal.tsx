/*
 * Draws one thumbnail large over a blurred, darkened screen. The `item` prop is both the content
 * and the open flag, so the parent opens the modal by passing an item and must set it to null in
 * `onClose`. The content layer ignores touches, so a tap on the picture also reaches the
 * full-screen `Pressable` and closes it.
 */
import { BlurView } from "expo-blur";
import { Image } from "expo-image";
import { Modal, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { ZoomIn } from "react-native-reanimated";
import { Text } from "@/ui/text";
import { useWindow } from "@/ui/windows";
import type { StudioThumbItem } from "./thumb-item";

/**
 * Width to height, the same shape as the 58 by 74 thumbnails in `ThumbStrip`.
 */
const THUMB_RATIO = 29 / 37;

/** Shows one sample enlarged until the next tap. */
export function ThumbPeekModal({ item, onClose }: { item: StudioThumbItem | null; onClose: () => void }) {
  useWindow(item !== null, onClose);
  // 80% of the window, but no more than 340: a 390 wide window gives 312, and a 500 wide one gives
  // 340 instead of 400. The height follows from `THUMB_RATIO`, about 434 at full width.
  const width = Math.min(useWindowDimensions().width * 0.8, 340);
  return (
    <Modal
      visible={item !== null}
      transparent
      statusBarTranslucent
      animationType="fade"
      onRequestClose={onClose}
    >
      <Pressable accessibilityRole="button" accessibilityLabel="بستن" onPress={onClose} style={{ flex: 1 }}>
        <BlurView intensity={45} tint="dark" style={StyleSheet.absoluteFill} />
        <View
          className="flex-1 items-center justify-center"
          style={{ backgroundColor: "rgba(0,0,0,0.35)" }}
          pointerEvents="none"
        >
          {item ? (
            <Animated.View
              entering={ZoomIn.springify().damping(16).stiffness(220)}
              className="items-center gap-3"
              style={{ width }}
            >
              <Image
                source={{ uri: item.imageUrl ?? undefined }}
                style={{ width, aspectRatio: THUMB_RATIO, borderRadius: 20 }}
                contentFit="contain"
                transition={120}
                accessibilityIgnoresInvertColors
              />
              <View className="max-w-full rounded-full bg-surface px-4 py-1.5">
                <Text numberOfLines={1} className="font-medium text-[13px]">
                  {item.name}
                </Text>
              </View>
            </Animated.View>
          ) : null}
        </View>
      </Pressable>
    </Modal>
  );
}
