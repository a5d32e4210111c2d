import { Image } from "expo-image";
import ExternalLink from "lucide-react-native/icons/external-link";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import type { GalleryDesign } from "@/domain/assistant/block-props";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { ColorSwatches } from "../palette/color-swatches";
import { storefrontAssetUrl } from "../preview/site-preview-target";

type DesignCardProps = {
  design: GalleryDesign;
  isBusy: boolean;
  /** Unset if there is no site to open. */
  onOpen?: () => void;
};

/** A design's preview picture, or its colours if it has none. Tapping the card opens the whole site. */
export function DesignCard({ design, isBusy, onOpen }: DesignCardProps) {
  const { name, colors, previewImage } = design;
  const picture = storefrontAssetUrl(previewImage);
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={`دیدن سایت کامل با طرح ${name}`}
      aria-disabled={!onOpen}
      aria-busy={isBusy}
      disabled={!onOpen || isBusy}
      onPress={onOpen}
      className="h-[340px] items-center justify-center overflow-hidden rounded-2xl border border-border"
      style={{ backgroundColor: colors.background }}
    >
      <ColorSwatches colors={[colors.primary, colors.secondary]} />
      {picture ? (
        <Image
          source={{ uri: picture }}
          contentFit="cover"
          transition={MOTION_TIMING.micro}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
      <View
        className="absolute inset-x-0 top-0 flex-row-reverse items-center gap-2 px-3.5 py-2.5"
        style={{ backgroundColor: colors.primary }}
      >
        <View className="size-2.5 rounded-full" style={{ backgroundColor: colors.secondary }} />
        <Text numberOfLines={1} className="min-w-0 flex-1 font-medium text-[13px] text-white">
          {name}
        </Text>
      </View>
      {onOpen ? <OpenPill isBusy={isBusy} /> : null}
    </AnimatedPressable>
  );
}

function OpenPill({ isBusy }: { isBusy: boolean }) {
  const { colors } = useTheme();
  return (
    <View className="absolute bottom-4 flex-row-reverse items-center gap-2 rounded-full border border-border bg-surface px-4 py-2">
      {isBusy ? (
        <ActivityIndicator size="small" color={colors.foreground} />
      ) : (
        <Icon as={ExternalLink} size={ICON_SIZE.sm} />
      )}
      <Text className="font-medium text-[13px]">دیدن سایت کامل</Text>
    </View>
  );
}
