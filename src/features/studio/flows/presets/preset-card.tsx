/*
 * Draws the cards from which a user picks a preset, and the parts that slot cards share with them.
 * `CardFrame` owns the size, the button, the border and the selected badge, while its children
 * supply the picture and the visible title. `PresetCard` fills that frame with a preset's image
 * and a caption. Selection is not stored here: it comes in as `isSelected`, and a tap only calls
 * `onPress`.
 */
import { LinearGradient } from "expo-linear-gradient";
import Check from "lucide-react-native/icons/check";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import Animated, { FadeOut, ZoomIn } from "react-native-reanimated";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { StudioPreviewImage } from "../../samples/studio-preview-image";
import type { StudioPresetItem } from "./preset-item";

type CardFrameProps = {
  /**
   * Read out as the button's label. The frame does not draw it, so the children have to show it.
   */
  title: string;
  width: number;
  height: number;
  isSelected: boolean;
  /** True for a slot without a picture. */
  isEmpty?: boolean;
  onPress: () => void;
  /** Shown on top of the card, but not nested in its button, so that it can contain buttons. */
  controls?: ReactNode;
  children: ReactNode;
};

/** The frame of a preset's or slot's card. The whole card is a button. */
export function CardFrame({
  title,
  width,
  height,
  isSelected,
  isEmpty = false,
  onPress,
  controls,
  children,
}: CardFrameProps) {
  const { colors } = useTheme();
  // Selection wins over emptiness: an empty slot that is selected gets the solid 2-pixel accent
  // border, but no badge.
  const isDashed = isEmpty && !isSelected;
  // Later siblings are painted over earlier ones, so the order is button, controls, border, badge.
  // The border is a layer of its own, so its change from 1 to 2 does not shift the content. It
  // covers the whole card, and without `pointerEvents="none"` it would catch the taps meant for
  // the button and the controls.
  return (
    <View
      className="overflow-hidden rounded-3xl"
      style={{ width, height, backgroundColor: isEmpty ? colors.surface : colors.surface2 }}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-selected={isSelected}
        onPress={onPress}
        style={StyleSheet.absoluteFill}
      >
        {children}
      </Pressable>
      {controls}
      <View
        pointerEvents="none"
        className="rounded-3xl"
        style={[
          StyleSheet.absoluteFill,
          {
            borderWidth: isSelected ? 2 : 1,
            borderColor: isSelected ? colors.accent : colors.border,
            borderStyle: isDashed ? "dashed" : "solid",
          },
        ]}
      />
      {isSelected && !isEmpty ? <SelectedBadge /> : null}
    </View>
  );
}

/**
 * Mounted only while the card is selected, which is what triggers the entering and exiting
 * animations. It sits at the top left because the change button of a slot card takes the top
 * right.
 */
const SelectedBadge = () => (
  <Animated.View
    pointerEvents="none"
    entering={ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
    exiting={FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING)}
    className="absolute top-3 left-3 flex-row-reverse items-center gap-1 rounded-full bg-accent px-2.5 py-1"
  >
    <Icon as={Check} size={ICON_SIZE.xs} color="accentForeground" />
    <Text className="font-medium text-[11px] text-accent-foreground">انتخاب‌شده</Text>
  </Animated.View>
);

/**
 * `SHADE` and `styles` are declared further down, which works because they are read only when the
 * caption renders. The text is white in every theme, since it lies on the dark end of the
 * gradient.
 */
export const CardCaption = ({ title }: { title: string }) => (
  <LinearGradient colors={SHADE} style={styles.caption}>
    <Text numberOfLines={1} className="font-bold text-white">
      {title}
    </Text>
  </LinearGradient>
);

const SHADE = ["rgba(0,0,0,0)", "rgba(0,0,0,0.6)"] as const;
/**
 * Without a `top`, the caption is only as high as its text and padding. The larger top padding
 * gives the gradient room to fade in above the title.
 */
const styles = StyleSheet.create({
  caption: {
    position: "absolute",
    right: 0,
    bottom: 0,
    left: 0,
    paddingTop: 28,
    paddingBottom: 12,
    paddingHorizontal: 14,
  },
});

type PresetCardProps = {
  preset: StudioPresetItem;
  width: number;
  height: number;
  isSelected: boolean;
  onPress: () => void;
};

/**
 * `frame` carries the size, the selection and `onPress`. A preset without an image is not marked
 * `isEmpty`, so it keeps the solid border and can show the badge. The `key` remounts the preview
 * when the URL changes.
 */
export function PresetCard({ preset: { id, title, imageUrl }, ...frame }: PresetCardProps) {
  return (
    <CardFrame title={title} {...frame}>
      {imageUrl ? <StudioPreviewImage key={imageUrl} uri={imageUrl} recyclingKey={id} /> : null}
      <CardCaption title={title} />
    </CardFrame>
  );
}

/** The tags below a card. Takes up the same height without tags, so that all cards line up. */
export const CardTags = ({ tags }: { tags: readonly string[] }) => (
  <View className="h-[26px] flex-row-reverse justify-center gap-1.5">
    {tags.slice(0, 3).map((tag) => (
      <View key={tag} className="justify-center rounded-lg bg-surface-tertiary px-2">
        <Text className="text-[11px]">{tag}</Text>
      </View>
    ))}
  </View>
);
