import { Image, type ImageProps } from "expo-image";

const FADE_MS = 120;
const FILLS = { width: "100%", height: "100%" } as const;

type CachedProductImageProps = {
  uri?: string | null;
  /** A smaller version, displayed until the picture has loaded. */
  thumbnailUri?: string | null;
  /** By default the picture fills its container. */
  style?: ImageProps["style"];
  contentFit?: "cover" | "contain";
  placeholderContentFit?: "cover" | "contain";
  transition?: number;
  /** "none" for a picture that was just chosen on the phone. */
  cachePolicy?: "memory-disk" | "none";
  /**
   * When this changes, the old picture is removed before the new one has loaded. Lists that recycle their views set it
   * to the row's id; the default is the picture's URL.
   */
  recyclingKey?: string;
  onLoadStart?: () => void;
  onLoad?: () => void;
  onError?: () => void;
};

export function CachedProductImage({
  uri,
  thumbnailUri,
  style = FILLS,
  contentFit = "cover",
  placeholderContentFit = contentFit,
  transition,
  cachePolicy = "memory-disk",
  recyclingKey,
  onLoadStart,
  onLoad,
  onError,
}: CachedProductImageProps) {
  const address = uri || thumbnailUri;
  if (!address) return null;
  const placeholder = thumbnailUri && thumbnailUri !== address ? { uri: thumbnailUri } : undefined;
  return (
    <Image
      source={{ uri: address }}
      placeholder={placeholder}
      style={style}
      contentFit={contentFit}
      placeholderContentFit={placeholderContentFit}
      transition={transition ?? (placeholder ? FADE_MS : 0)}
      cachePolicy={cachePolicy}
      recyclingKey={recyclingKey ?? address}
      onLoadStart={() => onLoadStart?.()}
      onLoad={() => onLoad?.()}
      onError={() => onError?.()}
    />
  );
}
