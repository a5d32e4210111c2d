/*
 * Shows the slides as full-width pages in a horizontal list, with dots on top when there is more
 * than one. `useSlidePager` owns the position: it gets the number of slides and the page width,
 * and returns the list's ref, the current index and the scroll handlers, all of which must reach
 * the same list. Right-to-left order comes from mirroring the list and then each page, so offsets
 * still count up from the first slide.
 */
import { Image } from "expo-image";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { useSlidePager } from "./use-slide-pager";

/**
 * `image` may be null, and then `icon` is drawn in the middle of the page instead. `id` must be
 * unique, as it is the key of both page and dot.
 */
export type StudioSlide = {
  id: string;
  title: string;
  icon: IconComponent;
  image: string | null;
  onPress: () => void;
};

type StudioHomeSliderProps = {
  slides: readonly StudioSlide[];
  width: number;
  height: number;
  isLoading: boolean;
};

/** A slider with the server's current recommendations, which extends behind the status bar. */
export function StudioHomeSlider({ slides, width, height, isLoading }: StudioHomeSliderProps) {
  const { top } = useSafeAreaInsets();
  const { list, current, scrolling } = useSlidePager(slides.length, width);

  // Without slides, a loading list keeps the slider's full size, so the rows below stay put when
  // slides arrive. A list that is really empty shrinks to the status bar plus 8: with an inset of
  // 47, that is 55.
  if (slides.length === 0) {
    return isLoading ? (
      <View
        accessible
        accessibilityLabel="در حال بارگذاری"
        aria-busy
        className="bg-accent-soft"
        style={{ width, height }}
      />
    ) : (
      <View style={{ height: top + 8 }} />
    );
  }
  return (
    <View style={{ width, height }}>
      <ScrollView
        ref={list}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={32}
        style={MIRRORED}
        {...scrolling}
      >
        {slides.map((slide) => (
          <Slide key={slide.id} slide={slide} width={width} height={height} topInset={top} />
        ))}
      </ScrollView>
      {slides.length > 1 ? <Dots ids={slides.map(({ id }) => id)} current={current} /> : null}
    </View>
  );
}

type SlideProps = { slide: StudioSlide; width: number; height: number; topInset: number };

/**
 * `topInset` matters only for the icon, which is centred in the part below the status bar; a
 * picture covers the whole page.
 */
function Slide({ slide: { title, icon, image, onPress }, width, height, topInset }: SlideProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      onPress={onPress}
      className="bg-accent-soft"
      style={[MIRRORED, { width, height }]}
    >
      {image ? (
        <Image
          source={{ uri: image }}
          style={StyleSheet.absoluteFill}
          contentFit="cover"
          transition={180}
          accessibilityIgnoresInvertColors
        />
      ) : (
        <View className="flex-1 items-center justify-center" style={{ paddingTop: topInset }}>
          <Icon as={icon} size={ICON_SIZE.xxl} color="accentSoftForeground" />
        </View>
      )}
    </Pressable>
  );
}

/**
 * The dots lie outside the mirrored list, so they are reversed on their own to start at the right
 * as well. They let touches through to the slide.
 */
function Dots({ ids, current }: { ids: readonly string[]; current: number }) {
  return (
    <View
      aria-hidden
      pointerEvents="none"
      className="absolute inset-x-0 bottom-3 flex-row-reverse justify-center gap-1.5"
    >
      {ids.map((id, index) => (
        <View
          key={id}
          className="h-1.5 rounded-full bg-white"
          style={index === current ? { width: 18 } : { width: 6, opacity: 0.55 }}
        />
      ))}
    </View>
  );
}

/** Mirrors the list, so that the first page is at the right. Each page is mirrored again, so that it looks normal. */
const MIRRORED = { transform: [{ scaleX: -1 }] };
