/*
 * Opens a sheet over the blurred screen with a grid of samples to pick from. The caller owns the
 * visibility and the selection; the chosen tag is the only state here. The tags are derived from
 * the items, and the chosen one determines both the grid and the count in the header. A tap on a
 * card reports its id and then closes the sheet.
 */
import { BlurView } from "expo-blur";
import { Image } from "expo-image";
import Ban from "lucide-react-native/icons/ban";
import X from "lucide-react-native/icons/x";
import { useState } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, View } from "react-native";
import Animated, { FadeInDown, FadeOut } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { CoverAfterClose, SecondTapCover } from "@/ui/second-tap-cover";
import { MOBILE_SHEET_HEIGHT } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useWindow } from "@/ui/windows";
import { ALL_TAGS, SampleTagStrip, sampleTags } from "../../../samples/sample-tag-strip";
import type { StudioThumbItem } from "./thumb-item";

type ExampleBrowserModalProps = {
  visible: boolean;
  title: string;
  items: readonly StudioThumbItem[];
  /**
   * May belong to an item that the tag filter hides, in which case no visible card is marked.
   */
  selectedId: string;
  onSelect: (id: string) => void;
  /**
   * Called by the close button, a tap beside the sheet, the system's close request and also after
   * a choice. It should therefore only hide the sheet and not undo the selection.
   */
  onClose: () => void;
  /** Width divided by height. By default, pictures have a fixed height. */
  imageAspectRatio?: number;
};

/** Lets the user choose from all samples, models, poses or scenes, and filter them by tag. */
export function ExampleBrowserModal({
  visible,
  title,
  items,
  selectedId,
  onSelect,
  onClose,
  imageAspectRatio,
}: ExampleBrowserModalProps) {
  useWindow(visible, onClose);
  const tags = sampleTags(items);
  // Outlasts closing as long as the parent keeps this component mounted with `visible` false, so
  // the sheet reopens with the same filter.
  const [chosenTag, setChosenTag] = useState(ALL_TAGS);
  // Resets a tag that the current items no longer have. Setting the state during render makes
  // React render again before showing a grid filtered by the old tag. This relies on `sampleTags`
  // returning ALL_TAGS as well; otherwise the condition would stay true and the renders would not
  // end.
  if (visible && !tags.includes(chosenTag)) setChosenTag(ALL_TAGS);
  // Items without tags appear only under ALL_TAGS. With three items tagged a, a and b, and not at
  // all, the tag b shows one item and ALL_TAGS shows three.
  const shown = chosenTag === ALL_TAGS ? items : items.filter((item) => item.tags?.includes(chosenTag));
  const { bottom } = useSafeAreaInsets();
  // `SecondTapCover` sits inside the modal, because a native modal is drawn above the rest of the
  // app. `CoverAfterClose` sits outside, because the modal's content is gone after closing. The
  // key changes with `visible`, so the inner cover is mounted afresh for each opening.
  return (
    <>
      <Modal visible={visible} transparent statusBarTranslucent animationType="fade" onRequestClose={onClose}>
        <BlurView intensity={35} tint="dark" style={StyleSheet.absoluteFill} />
        <Pressable accessible={false} onPress={onClose} style={DIMMED} />
        <Animated.View
          entering={FadeInDown.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}
          exiting={FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING)}
          className="absolute inset-x-0 bottom-0 overflow-hidden rounded-t-3xl border border-border bg-surface"
          style={{ height: MOBILE_SHEET_HEIGHT }}
        >
          <BrowserHeader title={title} count={shown.length} onClose={onClose} />
          <SampleTagStrip tags={tags} chosen={chosenTag} onChoose={setChosenTag} />
          <ScrollView contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottom + 20 }}>
            <View className="flex-row-reverse flex-wrap justify-between gap-y-3">
              {shown.map((item) => (
                <ExampleCard
                  key={item.id}
                  item={item}
                  isSelected={item.id === selectedId}
                  imageAspectRatio={imageAspectRatio}
                  onPress={() => {
                    // Picking the card that is already selected is reported too, and closes the
                    // sheet like any other choice.
                    onSelect(item.id);
                    onClose();
                  }}
                />
              ))}
            </View>
          </ScrollView>
        </Animated.View>
        <SecondTapCover key={String(visible)} />
      </Modal>
      <CoverAfterClose isOpen={visible} />
    </>
  );
}

/**
 * Style of the pressable area that closes the sheet. The sheet is rendered after it and lies on
 * top, so taps on the sheet do not reach it.
 */
const DIMMED = [StyleSheet.absoluteFill, { backgroundColor: "rgba(0,0,0,0.3)" }];

/**
 * `count` is the number of items left after filtering, so it changes with the tag.
 */
function BrowserHeader({ title, count, onClose }: { title: string; count: number; onClose: () => void }) {
  return (
    <View className="flex-row-reverse items-center justify-between px-4 pt-4">
      <View>
        <Text accessibilityRole="header" className="font-bold text-[16px]">
          {title}
        </Text>
        <Text className="text-[10px] text-muted-foreground">
          {convertEnglishToPersian(String(count))} نمونه
        </Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="بستن"
        onPress={onClose}
        className="size-10 items-center justify-center rounded-xl bg-surface-tertiary active:opacity-70"
      >
        <Icon as={X} size={ICON_SIZE.sm} />
      </Pressable>
    </View>
  );
}

type ExampleCardProps = {
  item: StudioThumbItem;
  isSelected: boolean;
  imageAspectRatio?: number;
  onPress: () => void;
};

/**
 * A card is 48% wide, so two fit in a row and `justify-between` turns the remaining 4% into the
 * gap. With a ratio of 2, a picture area 160 wide becomes 80 high; without a ratio, the height is
 * 126. An item without a picture gets an icon in the same area, which keeps the rows even.
 */
function ExampleCard({ item: { name, imageUrl }, isSelected, imageAspectRatio, onPress }: ExampleCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={name}
      aria-selected={isSelected}
      onPress={onPress}
      className={cn(
        "w-[48%] overflow-hidden rounded-2xl border bg-background active:opacity-85",
        isSelected ? "border-accent" : "border-border",
      )}
    >
      <View
        className="items-center justify-center bg-surface-tertiary"
        style={imageAspectRatio ? { aspectRatio: imageAspectRatio } : { height: 126 }}
      >
        {imageUrl ? (
          <Image
            source={{ uri: imageUrl }}
            style={StyleSheet.absoluteFill}
            contentFit="cover"
            transition={150}
            accessibilityIgnoresInvertColors
          />
        ) : (
          <Icon as={Ban} size={ICON_SIZE.lg} color="mutedForeground" />
        )}
      </View>
      <Text numberOfLines={2} className="px-2.5 py-2 font-medium text-[11px]">
        {name}
      </Text>
    </Pressable>
  );
}
