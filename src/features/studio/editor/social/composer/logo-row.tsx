/*
 * Shows a thumbnail of the logo in use, with upload progress on top if the user supplied it. An
 * uploaded logo takes precedence over the shop's logo for both the image and the caption.
 */
import { Image } from "expo-image";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/ui/text";
import { StudioUploadProgress } from "../../../uploads/studio-upload-progress";
import type { StudioUploads } from "../../../uploads/use-studio-uploads";

/**
 * `shopLogo` may be null, because an uploaded logo is enough for the row to appear.
 */
type LogoRowProps = { uploads: StudioUploads; shopLogo: string | null; onPress: () => void };

/** Shows the logo that will be on the picture, and a button to change it. */
export function LogoRow({ uploads: { logo, retry }, shopLogo, onPress }: LogoRowProps) {
  // The image source accepts undefined but not null, hence the last fallback. Retrying needs the
  // upload's `localId`, so a logo without one ignores the retry.
  return (
    <View className="mb-2 flex-row-reverse items-center gap-3 rounded-xl bg-surface-secondary p-2.5">
      <View className="h-12 w-12 overflow-hidden rounded-[10px] bg-surface">
        <Image
          source={{ uri: logo?.url ?? shopLogo ?? undefined }}
          style={StyleSheet.absoluteFill}
          contentFit="contain"
          accessibilityIgnoresInvertColors
        />
        {logo ? (
          <StudioUploadProgress image={logo} onRetry={() => logo.localId && retry(logo.localId)} />
        ) : null}
      </View>
      <Text className="flex-1 text-[12px] text-muted-foreground">
        {logo ? "لوگوی انتخابی" : "لوگوی فروشگاه"}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="تغییر لوگو"
        onPress={onPress}
        className="min-h-10 justify-center px-2 active:opacity-60"
      >
        <Text className="font-medium text-[13px] text-accent">تغییر لوگو</Text>
      </Pressable>
    </View>
  );
}
