import { getDocumentAsync } from "expo-document-picker";
import {
  type ImagePickerOptions,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from "expo-image-picker";
import { permissionDeniedText } from "@/ui/phone-settings";
import { compressImage } from "./compress-image";

/** A picture picked or taken on the phone. Compressed, unless `deferCompression` was set or compressing it failed. */
export type ImageSelection = {
  uri: string;
  fileName: string;
  mimeType: string;
  width?: number;
  height?: number;
};

export type FileSelection = { uri: string; fileName: string; mimeType?: string; size?: number };

type PickOptions = { deferCompression?: boolean };

type PickedAsset = {
  uri: string;
  name?: string | null;
  mimeType?: string | null;
  width?: number;
  height?: number;
};

const PICKER: ImagePickerOptions = {
  mediaTypes: ["images"],
  allowsEditing: false,
  quality: 0.9,
  preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
};

export async function takePhotoWithCamera(options?: PickOptions): Promise<ImageSelection | null> {
  const access = await requestCameraPermissionsAsync();
  if (!access.granted) throw new Error(permissionDeniedText("دسترسی به دوربین لازم است", access));
  const { assets } = await launchCameraAsync({ ...PICKER, exif: true }).catch((error) => {
    // Up to Android 9, taking a photo also requires the storage permission.
    if (error.code !== "ERR_USER_REJECTED_PERMISSIONS") throw error;
    throw new Error(permissionDeniedText("دسترسی به حافظهٔ گوشی لازم است", { canAskAgain: false }));
  });
  const [photo = null] = await buildSelections(fromLibrary(assets), "camera", 1, options);
  return photo;
}

/** Needs no permission, because the system's own picker gives the app only the pictures that the user chooses. */
export async function pickImagesFromLibrary(limit: number, options?: PickOptions): Promise<ImageSelection[]> {
  const several = { allowsMultipleSelection: true, selectionLimit: limit, orderedSelection: true };
  const { assets } = await launchImageLibraryAsync({ ...PICKER, exif: false, ...(limit > 1 ? several : {}) });
  return buildSelections(fromLibrary(assets), "photo", limit, options);
}

export async function pickImageFromLibrary(options?: PickOptions): Promise<ImageSelection | null> {
  const [photo = null] = await pickImagesFromLibrary(1, options);
  return photo;
}

export async function pickImagesFromFiles(limit: number, options?: PickOptions): Promise<ImageSelection[]> {
  const { assets } = await getDocumentAsync({
    type: "image/*",
    copyToCacheDirectory: true,
    multiple: limit > 1,
  });
  return buildSelections(assets ?? [], "image", limit, options);
}

export async function pickImageFromFiles(options?: PickOptions): Promise<ImageSelection | null> {
  const [picture = null] = await pickImagesFromFiles(1, options);
  return picture;
}

/** Lets the user pick one file of any type. Images are not compressed. */
export async function pickFileFromDevice(): Promise<FileSelection | null> {
  const { assets } = await getDocumentAsync({ type: "*/*", copyToCacheDirectory: true });
  const file = assets?.[0];
  return file?.uri ? { uri: file.uri, fileName: file.name, mimeType: file.mimeType, size: file.size } : null;
}

const fromLibrary = (assets: Awaited<ReturnType<typeof launchImageLibraryAsync>>["assets"]): PickedAsset[] =>
  (assets ?? []).map(({ fileName, ...asset }) => ({ ...asset, name: fileName }));

/** Compresses the photos one after the other, because cheap phones lack the memory for several at once. */
async function buildSelections(
  assets: PickedAsset[],
  prefix: string,
  limit: number,
  options?: PickOptions,
): Promise<ImageSelection[]> {
  const selections: ImageSelection[] = [];
  for (const asset of assets.filter(({ uri }) => uri).slice(0, limit)) {
    selections.push(await buildSelection(asset, prefix, options));
  }
  return selections;
}

async function buildSelection(
  { name, ...asset }: PickedAsset,
  prefix: string,
  { deferCompression = false }: PickOptions = {},
): Promise<ImageSelection> {
  const picked = { ...asset, mimeType: asset.mimeType ?? undefined };
  const {
    uri,
    width,
    height,
    mimeType = "image/jpeg",
  } = deferCompression ? picked : await compressImage(picked);
  const extension = extensionFromMimeType(mimeType);
  const fileName = name?.trim()
    ? name.trim().replace(/\.[^.]+$/, `.${extension}`)
    : `${prefix}-${Date.now()}.${extension}`;
  return { uri, fileName, mimeType, width, height };
}

function extensionFromMimeType(mimeType: string): string {
  const [, extension = "jpg"] = /^image\/(png|webp|heif|avif)$/.exec(mimeType.toLowerCase()) ?? [];
  return extension;
}
