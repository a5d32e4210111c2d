/*
 * Draws a preset as a card with a preview and a title of at most two lines. The card has no state:
 * the parent decides whether it is chosen and what a tap or a long press does.
 */
import Ban from "lucide-react-native/icons/ban";
import { Pressable, View } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import { StudioPreviewImage } from "../../../samples/studio-preview-image";

type PresetCardProps = {
  /**
   * Only these three fields are needed, so a caller can pass an object that is not a full preset.
   */
  preset: Pick<StudioSocialPreset, "id" | "title" | "previewUrl">;
  isChosen: boolean;
  ratio: number;
  onPress: () => void;
  onLongPress?: () => void;
};

export function PresetCard({ preset, isChosen, ratio, onPress, onLongPress }: PresetCardProps) {
  const { id, title, previewUrl } = preset;
  // The hint about holding the card is read out only if a long press does something. A preset
  // without a preview URL gets an icon in a box of the same ratio, so cards in a row stay aligned.
  // The URL is the key of the image, so a new URL mounts a new image instead of updating the old
  // one.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      accessibilityHint={onLongPress ? "برای ویرایش نگه دارید" : undefined}
      aria-selected={isChosen}
      onPress={onPress}
      onLongPress={onLongPress}
      className={cn(
        "flex-1 overflow-hidden rounded-2xl border-2 bg-surface active:opacity-85",
        isChosen ? "border-accent" : "border-border",
      )}
    >
      <View className="items-center justify-center bg-surface-secondary" style={{ aspectRatio: ratio }}>
        {previewUrl ? (
          <StudioPreviewImage key={previewUrl} uri={previewUrl} recyclingKey={id} />
        ) : (
          <Icon as={Ban} size={ICON_SIZE.xl} color="mutedForeground" />
        )}
      </View>
      <Text numberOfLines={2} className="px-3 py-2 font-medium text-[12px]">
        {title}
      </Text>
    </Pressable>
  );
}
