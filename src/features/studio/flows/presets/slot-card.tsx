/*
 * Draws a slot in the same frame as a preset, in one of two forms that depend on whether the slot
 * has an image. Without one, the card shows an icon and text, in a layout chosen by its height.
 * With one, it shows the picture and caption, and adds upload progress and a change button as
 * controls beside the card's own button. The card keeps no state, so a new image in `slot` is
 * enough to switch the form.
 */
import { Image } from "expo-image";
import Pencil from "lucide-react-native/icons/pencil";
import UserRoundPlus from "lucide-react-native/icons/user-round-plus";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { StudioUploadProgress } from "../../uploads/studio-upload-progress";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { CardCaption, CardFrame } from "./preset-card";
import type { StudioPresetSlot } from "./preset-item";

/**
 * Cards below this height get `LowFace`; exactly 180 is already tall. For example, `carouselSize`
 * with a window of 800 by 390 and a ratio of 0.75 gives a card of 117 by 156, which is low.
 */
const TALL = 180;

type SlotCardProps = {
  slot: StudioPresetSlot;
  width: number;
  height: number;
  isSelected: boolean;
  onPress: () => void;
};

/** The card of a slot, for example for the user's own description or photo. */
export function SlotCard({ slot, ...frame }: SlotCardProps) {
  const { title, image, onPick } = slot;
  // `onPick` is not used in this form: a tap anywhere on the card calls `onPress`, so the parent
  // decides whether that opens the picker.
  if (!image) {
    return (
      <CardFrame title={title} isEmpty {...frame}>
        {frame.height < TALL ? <LowFace {...slot} /> : <TallFace {...slot} />}
      </CardFrame>
    );
  }
  // Retry and change are passed as `controls` to keep them outside the card's button. The fade
  // runs when the first image replaces the empty face; a later change of URL keeps the same view
  // mounted and does not fade again.
  return (
    <CardFrame
      title={title}
      {...frame}
      controls={
        <>
          <UploadOf image={image} onRetry={slot.onRetry} />
          {onPick ? <ChangeButton title={title} onPress={onPick} /> : null}
        </>
      }
    >
      <Animated.View
        entering={FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
        style={StyleSheet.absoluteFill}
      >
        <Image
          source={{ uri: image.url }}
          style={StyleSheet.absoluteFill}
          contentFit="cover"
          accessibilityIgnoresInvertColors
        />
      </Animated.View>
      <CardCaption title={title} />
    </CardFrame>
  );
}

/**
 * An image without a `localId`, such as one picked from the business gallery, has no upload to
 * follow, so nothing is drawn. If the slot has no `onRetry`, a retry does nothing.
 */
function UploadOf({ image, onRetry }: { image: StudioInputImage; onRetry?: (localId: string) => void }) {
  const { localId } = image;
  return localId ? <StudioUploadProgress image={image} onRetry={() => onRetry?.(localId)} /> : null;
}

/**
 * The outer area is at least 40 high and so easier to hit than the small pill inside it. The label
 * includes the title to tell apart the change buttons of several cards.
 */
const ChangeButton = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={`تغییر عکس ${title}`}
    onPress={onPress}
    className="absolute top-1 right-3 min-h-10 justify-center active:opacity-70"
  >
    <View className="flex-row-reverse items-center gap-1 rounded-full bg-surface px-2.5 py-1">
      <Icon as={Pencil} size={ICON_SIZE.xs} />
      <Text className="font-medium text-[11px]">تغییر</Text>
    </View>
  </Pressable>
);

/**
 * Leaves out `description` and `actionLabel`, for which a low card has little room.
 */
const LowFace = ({ icon = UserRoundPlus, title }: StudioPresetSlot) => (
  <View className="flex-1 flex-row-reverse items-center justify-center gap-2 px-3">
    <Icon as={icon} color="accent" />
    <Text className="font-medium">{title}</Text>
  </View>
);

/**
 * The action label only looks like a button. It is a plain view inside the card's button, so
 * tapping it selects the card like any other spot.
 */
const TallFace = ({ icon = UserRoundPlus, title, description, actionLabel }: StudioPresetSlot) => (
  <View className="flex-1 items-center justify-center gap-2 px-4">
    <View className="mb-1 h-14 w-14 items-center justify-center rounded-[20px] bg-accent-soft">
      <Icon as={icon} size={ICON_SIZE.lg} color="accentSoftForeground" />
    </View>
    <Text className="text-center font-medium">{title}</Text>
    {description ? (
      <Text className="text-center text-[12px] text-muted-foreground">{description}</Text>
    ) : null}
    {actionLabel ? (
      <View className="mt-1 rounded-full bg-accent px-3.5 py-1.5">
        <Text className="font-medium text-[12px] text-accent-foreground">{actionLabel}</Text>
      </View>
    ) : null}
  </View>
);
