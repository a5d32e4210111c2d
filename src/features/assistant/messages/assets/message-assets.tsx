/*
 * Sorts a message's assets into four groups: pictures and videos become square tiles, sounds
 * become players, and documents become rows. One preview modal serves all the tiles: a press
 * stores the address and kind in state and raises the visible flag, and closing lowers only that
 * flag. Pictures prefer the file on the device over the server's copy, both in the tile and in the
 * preview.
 */
import { Image } from "expo-image";
import CirclePlay from "lucide-react-native/icons/circle-play";
import Video from "lucide-react-native/icons/video";
import { memo, type ReactNode, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { getAssetUrl, getThumbnailUrl } from "@/core/images";
import type { AssetPreview } from "@/domain/assistant/asset";
import { getUploadedAttachment } from "@/media/uploads/uploaded-attachments";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { isAudioAsset, isFileAsset, isImageAsset, isVideoAsset } from "../../chats/asset-preview";
import { MediaPreviewModal } from "../../composer/media-preview-modal";
import { AudioPlayer } from "./audio-player";
import { FileRow } from "./file-row";

/** The files of a message, grouped by kind. A tap on a picture or video opens `MediaPreviewModal`. */
export const MessageAssets = memo(function MessageAssets({ assets }: { assets: AssetPreview[] }) {
  // Closing the modal leaves this value alone, so the modal keeps its last picture or video until
  // another tile is pressed.
  const [preview, setPreview] = useState<{ url: string; type: "image" | "video" }>({
    url: "",
    type: "image",
  });
  const [isOpen, setIsOpen] = useState(false);
  const open = (type: "image" | "video", url: string) => {
    setPreview({ type, url });
    setIsOpen(true);
  };
  // Has to stay below the hooks, which must run in the same order on every render, even if the
  // list becomes empty.
  if (assets.length === 0) return null;
  return (
    <View className="gap-2">
      <Tiles>
        {assets.filter(isImageAsset).map((asset) => {
          // Show the local file of a picture that was just sent: the server's copy may not be available yet.
          const local = getUploadedAttachment(asset.id)?.uri;
          const url = getAssetUrl(asset);
          // The tile tries the local file, then the small thumbnail, then the full address. A
          // press skips the thumbnail, so the preview never shows the small version. `||` also
          // passes over an empty string, which `??` would keep.
          return (
            <Tile key={asset.id} name={asset.name} onPress={() => open("image", local || url)}>
              <Image
                source={{ uri: local || getThumbnailUrl(asset, "s") || url }}
                style={StyleSheet.absoluteFill}
              />
            </Tile>
          );
        })}
      </Tiles>
      <Tiles>
        {assets.filter(isVideoAsset).map((asset) => (
          <Tile key={asset.id} name={asset.name} onPress={() => open("video", getAssetUrl(asset))}>
            <FilmFace thumbnail={getThumbnailUrl(asset, "s")} />
          </Tile>
        ))}
      </Tiles>
      <Rows>
        {assets.filter(isAudioAsset).map((asset) => (
          <AudioPlayer key={asset.id} audioUrl={getAssetUrl(asset)} fileName={asset.name} />
        ))}
      </Rows>
      <Rows>
        {assets.filter(isFileAsset).map((asset) => (
          <FileRow key={asset.id} asset={asset} />
        ))}
      </Rows>
      <MediaPreviewModal
        visible={isOpen}
        mediaUrl={preview.url}
        mediaType={preview.type}
        onClose={() => setIsOpen(false)}
      />
    </View>
  );
});

/**
 * Each group must get the result of one `map` as its only child, because `children.length` is then
 * the number of assets. A second child beside the list would make the length 2 even with no
 * assets.
 */
type GroupProps = { children: ReactNode[] };

/**
 * An empty view would still take up a `gap-2` in the parent's column, so nothing is drawn.
 */
const Tiles = ({ children }: GroupProps) =>
  children.length > 0 ? <View className="flex-row-reverse flex-wrap gap-1.5">{children}</View> : null;

const Rows = ({ children }: GroupProps) =>
  children.length > 0 ? <View className="w-full gap-1.5">{children}</View> : null;

type TileProps = { name: string; onPress: () => void; children: ReactNode };

/**
 * The tile has a fixed size and clips its content, so a picture that fills it absolutely cannot
 * change the layout.
 */
const Tile = ({ name, onPress, children }: TileProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={name}
    onPress={onPress}
    className="size-[70px] items-center justify-center overflow-hidden rounded-lg bg-surface-secondary active:opacity-80"
  >
    {children}
  </Pressable>
);

/**
 * The dark layer and play sign come last, so they lie over the thumbnail. Without a thumbnail, a
 * small corner icon takes its place.
 */
const FilmFace = ({ thumbnail }: { thumbnail: string | null }) => (
  <>
    {thumbnail ? (
      <Image source={{ uri: thumbnail }} style={StyleSheet.absoluteFill} />
    ) : (
      <View className="absolute top-1.5 right-1.5">
        <Icon as={Video} size={ICON_SIZE.xs} color="mutedForeground" />
      </View>
    )}
    <View className="absolute inset-0 items-center justify-center bg-black/30">
      <Icon as={CirclePlay} size={24} color="#ffffff" />
    </View>
  </>
);
