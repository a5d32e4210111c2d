/*
 * Draws one small button per candidate in a strip that scrolls sideways. It holds no selection
 * itself: the parent passes the selected position and gets the tapped one back through `onSelect`.
 */
import { Image } from "expo-image";
import { Pressable, StyleSheet } from "react-native";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { SideScroll } from "@/ui/side-scroll";
import { Text } from "@/ui/text";
import { type SocialCandidateEntry, socialVersionLabel } from "../version-helpers";

type ThumbnailStripProps = {
  entries: readonly SocialCandidateEntry[];
  selected: number;
  onSelect: (index: number) => void;
};

/**
 * `selected` and the reported index are positions in `entries`, so the caller must use the same
 * list, in the same order, for its pages.
 */
export function ThumbnailStrip({ entries, selected, onSelect }: ThumbnailStripProps) {
  // A candidate with an output URL shows its picture, whatever its status. Without one, "!" marks
  // a failed candidate and "…" stands for any other status.
  return (
    <SideScroll gap={8}>
      {entries.map(({ candidate: { id, status, outputAsset, modelSlot }, versionIndex }, index) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          accessibilityLabel={`${socialVersionLabel(versionIndex)}، گزینه ${modelSlot}`}
          aria-selected={index === selected}
          onPress={withSelection(() => onSelect(index))}
          className={cn(
            "h-16 w-[52px] items-center justify-center overflow-hidden rounded-xl border-2 bg-surface-secondary",
            index === selected ? "border-accent" : "border-border",
          )}
        >
          {outputAsset?.url ? (
            <Image
              source={{ uri: outputAsset.url }}
              style={StyleSheet.absoluteFill}
              contentFit="cover"
              cachePolicy="memory-disk"
              accessibilityIgnoresInvertColors
            />
          ) : (
            <Text className="text-center font-bold text-muted-foreground">
              {status === "FAILED" ? "!" : "…"}
            </Text>
          )}
        </Pressable>
      ))}
    </SideScroll>
  );
}
