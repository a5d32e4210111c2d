/*
 * Draws a sample as one button: its picture in a box of fixed size, with the title on a single
 * line below.
 */
import { Pressable, View } from "react-native";
import { Text } from "@/ui/text";
import { StudioPreviewImage } from "./studio-preview-image";

type SampleCardProps = {
  sample: { id: string; title: string; previewUrl: string | null };
  width: number;
  /**
   * Height of the picture box alone; the title and the gap come on top of it.
   */
  height: number;
  /**
   * Part of the picture's `key`, so a new number mounts the picture afresh even when its URL is
   * the same.
   */
  refreshKey: number;
  onPress: () => void;
};

export function SampleCard({ sample, width, height, refreshKey, onPress }: SampleCardProps) {
  const { id, title, previewUrl } = sample;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      onPress={onPress}
      className="gap-1.5 active:opacity-85"
      style={{ width }}
    >
      <View className="overflow-hidden rounded-2xl bg-surface-secondary" style={{ width, height }}>
        {previewUrl ? (
          <StudioPreviewImage key={`${previewUrl}-${refreshKey}`} uri={previewUrl} recyclingKey={id} />
        ) : null}
      </View>
      <Text numberOfLines={1} className="text-[12px] leading-[18px] text-muted-foreground">
        {title}
      </Text>
    </Pressable>
  );
}
