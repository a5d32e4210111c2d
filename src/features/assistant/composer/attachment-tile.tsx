import { Image } from "expo-image";
import File from "lucide-react-native/icons/file";
import RotateCw from "lucide-react-native/icons/rotate-cw";
import X from "lucide-react-native/icons/x";
import { Pressable, StyleSheet, View } from "react-native";
import Svg, { Circle } from "react-native-svg";
import type { DraftAsset } from "@/media/uploads/asset-store";
import { isAssetPending } from "@/media/uploads/draft-assets";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { getFileExtension } from "./file-texts";

export const ATTACHMENT_TILE_SIZE = 64;

type AttachmentTileProps = {
  asset: DraftAsset;
  onRemove: () => void;
  onRetry: () => void;
  onPreview: () => void;
};

export const isImageDraft = ({ mimeType }: DraftAsset) => mimeType?.startsWith("image/") ?? false;

function statusWord(asset: DraftAsset): string {
  if (isAssetPending(asset)) return "در حال آپلود";
  return asset.status === "error" ? "آپلود نشد" : "آماده ارسال";
}

/** A file attached in the composer, with its upload progress. */
export function AttachmentTile({ asset, onRemove, onRetry, onPreview }: AttachmentTileProps) {
  const hasFailed = asset.status === "error";
  const isDead = !hasFailed && !isImageDraft(asset);
  const retry = withSelection(onRetry);
  return (
    <View style={TILE}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${asset.name}، ${statusWord(asset)}`}
        accessibilityHint={hasFailed ? "برای تلاش دوباره بزنید" : undefined}
        aria-disabled={isDead}
        disabled={isDead}
        onPress={hasFailed ? retry : onPreview}
        className="flex-1 items-center justify-center overflow-hidden rounded-xl border border-border bg-surface-secondary"
      >
        {isImageDraft(asset) ? (
          <Image source={{ uri: asset.uri }} contentFit="cover" style={StyleSheet.absoluteFill} />
        ) : (
          <FileFace name={asset.name} />
        )}
        {asset.status === "uploaded" ? null : (
          <View className="absolute inset-0 items-center justify-center bg-black/45">
            {hasFailed ? <Icon as={RotateCw} color="#ffffff" /> : <UploadRing progress={asset.progress} />}
          </View>
        )}
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`حذف ${asset.name}`}
        onPress={withSelection(onRemove)}
        // The touch area extends beyond the tile's corner, not over the tile's middle, because a tap on the middle
        // opens the picture or retries the upload.
        className="absolute -top-2 -left-2.5 size-10 pt-3 pl-3.5 active:opacity-60"
      >
        <View className="size-[22px] items-center justify-center rounded-full bg-black/60">
          <Icon as={X} size={12} strokeWidth={2.5} color="#ffffff" />
        </View>
      </Pressable>
    </View>
  );
}

const TILE = { width: ATTACHMENT_TILE_SIZE, height: ATTACHMENT_TILE_SIZE };

const FileFace = ({ name }: { name: string }) => (
  <View className="items-center gap-0.5 px-1">
    <Icon as={File} size={22} color="mutedForeground" />
    <Text numberOfLines={1} className="text-[10px] leading-[14px] text-muted-foreground">
      {getFileExtension(name)}
    </Text>
  </View>
);

const RING = 28;
const STROKE = 3;
const RADIUS = (RING - STROKE) / 2;
const LENGTH = 2 * Math.PI * RADIUS;
/** In percent. The ring is filled at least this far, so that its white part is visible from the start. */
const LEAST_PROGRESS = 6;

function UploadRing({ progress }: { progress: number }) {
  const filled = Math.max(LEAST_PROGRESS, progress) / 100;
  const circle = { cx: RING / 2, cy: RING / 2, r: RADIUS, strokeWidth: STROKE, fill: "none" };
  return (
    <Svg width={RING} height={RING} style={FROM_THE_TOP}>
      <Circle {...circle} stroke="rgba(255, 255, 255, 0.3)" />
      <Circle
        {...circle}
        stroke="#ffffff"
        strokeLinecap="round"
        strokeDasharray={[LENGTH * filled, LENGTH]}
      />
    </Svg>
  );
}

const FROM_THE_TOP = { transform: [{ rotate: "-90deg" }] };
