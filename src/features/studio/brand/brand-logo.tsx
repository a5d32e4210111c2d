/*
 * Shows the current logo and where it comes from, with buttons to replace it or go back to the
 * business's own. A picture chosen in the bottom sheet goes to `pickLogo`, which `useLogoPick`
 * builds around the same `onChange` that the restore button calls. While an upload runs, a spinner
 * takes the logo's place and both buttons are disabled.
 */
import { Image } from "expo-image";
import ImagePlus from "lucide-react-native/icons/image-plus";
import { useState } from "react";
import { ActivityIndicator, View } from "react-native";
import { ImagePickerBottomSheet } from "@/media/pictures/image-picker-bottom-sheet";
import { AppButton } from "@/ui/app-button";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioBrandKit, StudioBrandKitChange } from "./api";
import { BrandCard } from "./brand-card";
import { useLogoPick } from "./use-logo-pick";

/**
 * A source without an entry, such as "NONE", falls back to the text that says there is no logo
 * yet.
 */
const SOURCES = new Map([
  ["KIT", "لوگوی استودیو"],
  ["BUSINESS", "لوگوی فروشگاه"],
]);

type BrandLogoProps = {
  logo: StudioBrandKit["logo"];
  isEditable: boolean;
  /**
   * Returns a promise, unlike the colour card's callback. The restore button catches its rejection
   * and drops it, so a failure shows no message from here and causes no unhandled rejection.
   */
  onChange: (change: StudioBrandKitChange) => Promise<unknown>;
};

/**
 * Restoring is offered for a "KIT" logo alone, since there is nothing to restore when the
 * business's own is already in use. The image uses "contain" because "cover" would crop a logo
 * that isn't square.
 */
export function BrandLogo({ logo: { url, source }, isEditable, onChange }: BrandLogoProps) {
  const { colors } = useTheme();
  const [isPicking, setIsPicking] = useState(false);
  const { isUploading, pickLogo } = useLogoPick(onChange);
  return (
    <BrandCard title="لوگو">
      <View className="flex-row-reverse items-center gap-4">
        <View className="h-20 w-20 items-center justify-center overflow-hidden rounded-2xl border border-border bg-surface-secondary">
          {isUploading ? (
            <ActivityIndicator color={colors.accent} />
          ) : url ? (
            <Image
              source={{ uri: url }}
              style={LOGO}
              contentFit="contain"
              cachePolicy="memory-disk"
              accessibilityIgnoresInvertColors
            />
          ) : (
            <Icon as={ImagePlus} size={ICON_SIZE.lg} color="mutedForeground" />
          )}
        </View>
        <View className="flex-1 gap-2">
          <Text>{SOURCES.get(source) ?? "هنوز لوگویی ندارید"}</Text>
          {isEditable ? (
            <View className="flex-row-reverse flex-wrap gap-2">
              <AppButton
                variant="outline"
                label={url ? "تغییر لوگو" : "افزودن لوگو"}
                disabled={isUploading}
                onPress={() => setIsPicking(true)}
              />
              {source === "KIT" ? (
                <AppButton
                  variant="outline"
                  label="لوگوی فروشگاه"
                  disabled={isUploading}
                  onPress={() => void onChange({ logoAssetId: null }).catch(() => {})}
                />
              ) : null}
            </View>
          ) : null}
        </View>
      </View>
      <ImagePickerBottomSheet
        isOpen={isPicking}
        onOpenChange={setIsPicking}
        title="انتخاب لوگو"
        includeBusinessGallery
        onSelect={pickLogo}
      />
    </BrandCard>
  );
}

/**
 * Gives the image a fixed size, so that it takes up the same space before and after loading.
 */
const LOGO = { width: 72, height: 72 };
