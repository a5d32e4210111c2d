import type { AssetPreview } from "@/domain/assistant/asset";

const SOUND = /\.(?:m4a|mp3|aac|wav|ogg|oga|opus|flac)$/i;
/** Browsers save audio recordings in formats that are also used for videos. */
const SOUND_OR_FILM = /\.(?:m4a|mp3|aac|wav|ogg|oga|opus|flac|webm|mp4)$/i;

/** Returns the voice recording among the files of a message, if there is one. */
export function findVoiceAsset(
  assets: readonly AssetPreview[] | null | undefined,
  acceptVideoContainers: boolean,
): AssetPreview | undefined {
  const name = acceptVideoContainers ? SOUND_OR_FILM : SOUND;
  return (
    assets?.find(({ type }) => type === "audio") ??
    assets?.find((asset) => asset.type !== "photo" && name.test(asset.name ?? ""))
  );
}
