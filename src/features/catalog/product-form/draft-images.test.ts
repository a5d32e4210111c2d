import type { ProductAssetLink } from "@/domain/catalog/product-record";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import type { DraftAsset } from "@/media/uploads/asset-store";
import {
  buildImagePayload,
  buildPickerImages,
  loadDraftImages,
  mergeQueuedImages,
  mergeUploadedAssets,
} from "./draft-images";

const link = (assetId: string, sortOrder?: number, url: string | null = `https://files.test/${assetId}`) =>
  ({
    assetId,
    imageType: "PRODUCT",
    isActive: true,
    sortOrder,
    asset: { id: assetId, url },
  }) as ProductAssetLink;
const upload = (id: string, fields: Partial<DraftAsset>): DraftAsset => ({
  id,
  uri: `file:///${id}.jpg`,
  name: `${id}.jpg`,
  status: "uploaded",
  progress: 100,
  createdAt: 0,
  ...fields,
});
const ids = (images: { assetId: string | null; key?: string }[]) =>
  images.map((one) => one.assetId ?? one.key);

test("saved pictures come in their order, each once, and none without an address", () => {
  const images = loadDraftImages([link("a", 5), link("b"), link("c", 2), link("a", 0), link("d", 1, null)]);
  expect(ids(images)).toEqual(["b", "c", "a"]);
  expect(images.map((one) => one.sortOrder)).toEqual([0, 1, 2]);
});

test("finished uploads join the product; the others follow its pictures and are not saved", () => {
  const uploads = [
    upload("failed", { status: "error", error: "خطا" }),
    upload("ready", { assetInfo: { id: "new", url: "https://files.test/new" } as DraftAsset["assetInfo"] }),
    upload("running", { status: "uploading" }),
  ];
  const images = mergeUploadedAssets(loadDraftImages([link("a")]), uploads);
  expect(mergeUploadedAssets(images, uploads)).toBe(images);
  expect(ids(buildPickerImages(images, uploads))).toEqual(["a", "new", "failed", "running"]);
  expect(buildImagePayload(images, true).imageAssetIds).toEqual(["a", "new"]);
});

test("only a product that had pictures says that it has none", () => {
  expect(buildImagePayload([], true)).toEqual({ imageAssets: [], imageAssetIds: [] });
  expect(buildImagePayload([], false)).toEqual({});
});

test("a picture from the studio reaches the form once, in the place that it had", () => {
  const { enqueueProductImage } = useProductImageDraftStore.getState();
  const made = { assetId: "b", uri: "https://files.test/b2", imageType: "PRODUCT", isActive: true } as const;
  enqueueProductImage({ productId: " 7 ", image: made });
  enqueueProductImage({ productId: "7", image: { ...made, isActive: false } });
  const queued = useProductImageDraftStore.getState().queuedByProductId["7"];
  expect(queued).toHaveLength(1);
  const images = mergeQueuedImages(loadDraftImages([link("a"), link("b"), link("c")]), queued);
  expect(images[1]).toMatchObject({
    assetId: "b",
    uri: "https://files.test/b2",
    source: "studio",
    isActive: false,
  });
  expect(images).toHaveLength(3);
});
