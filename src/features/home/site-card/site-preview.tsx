/*
 * Shows the screenshot from `useHomeScreenshot` inside a pressable link, or a placeholder while
 * there is no image to show. The placeholder has a spinner while the query runs, and an icon with
 * a different text once it has stopped. An image that fails to load also leads back to the
 * placeholder.
 */
import { Image } from "expo-image";
import Store from "lucide-react-native/icons/store";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { useHomeScreenshot } from "./api";

type SitePreviewProps = { accessibilityLabel: string; onPress: () => void };

/** A screenshot of the top of the site's home page. */
export function SitePreview({ accessibilityLabel, onPress }: SitePreviewProps) {
  const { colors } = useTheme();
  const { data: shot, isPending, isFetching } = useHomeScreenshot();
  // Holds the failed URL instead of a flag, so that a later screenshot with a different URL is
  // tried without a reset.
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null);
  // A refetch does not hide an image that is already shown, because the query's flags only matter
  // when this is null.
  const imageUrl = shot && shot.imageUrl !== brokenUrl ? shot.imageUrl : null;
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      className="h-[150px] overflow-hidden rounded-xl bg-surface-secondary active:opacity-80"
    >
      {imageUrl ? (
        <Image
          source={imageUrl}
          contentFit="cover"
          contentPosition="top"
          transition={MOTION_TIMING.micro}
          onError={() => setBrokenUrl(imageUrl)}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <View className="flex-1 items-center justify-center gap-2">
          {isPending || isFetching ? (
            <ActivityIndicator size="small" color={colors.accent} />
          ) : (
            <Icon as={Store} size={ICON_SIZE.lg} color="mutedForeground" />
          )}
          <Text className="text-[12px] text-muted-foreground">
            {isPending || isFetching ? "تصویر سایت آماده می‌شود…" : "تصویر سایت هنوز آماده نیست"}
          </Text>
        </View>
      )}
    </Pressable>
  );
}
