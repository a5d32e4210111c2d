import { Pressable, View } from "react-native";
import { getAssetUrl } from "@/core/images";
import type { AssetPreview } from "@/domain/assistant/asset";
import { openWebLink } from "@/ui/external-link";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { formatFileSize, getFileExtension } from "../../composer/file-texts";

/** A document in a message. A tap opens its URL outside the app. */
export const FileRow = ({ asset }: { asset: AssetPreview }) => (
  <Pressable
    accessibilityRole="link"
    accessibilityLabel={asset.name}
    onPress={() => openWebLink(getAssetUrl(asset))}
    className="w-full flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-2.5 active:opacity-60"
  >
    <View className="size-10 items-center justify-center rounded-xl bg-accent-soft">
      <Text numberOfLines={1} className="font-bold text-[11px] text-accent-soft-foreground">
        {getFileExtension(asset.name)}
      </Text>
    </View>
    <View className="min-w-0 flex-1">
      <Text numberOfLines={1} className="text-[13px]">
        {asset.name}
      </Text>
      <Ltr className="text-[12px] text-muted-foreground">{formatFileSize(asset.size)}</Ltr>
    </View>
  </Pressable>
);
