import { act, waitFor } from "@testing-library/react";
import { useBusinessStore } from "@/core/session/business-store";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { connectUploads } from "../../../../test/uploads";
import { productOwnerKey } from "./owner-key";
import { useGatheredImages } from "./use-gathered-drafts";
import { useProductAssets } from "./use-product-assets";

const KEY = productOwnerKey(undefined);
const app = startService();
const uploads = connectUploads(app.service);
const photo = { uri: "data:image/jpeg;base64,AAAA", name: "a.jpg", mimeType: "image/jpeg", progress: 0 };
const pictures = () => useAssetStore.getState().chats[KEY]?.assets ?? [];

beforeEach(() => app.signIn("owner", "naroon"));

/** Restores what an earlier run of the app left in `localStorage`, then loads the stores from it. */
async function loadLate(left: [string, string][]) {
  for (const [key, record] of left) localStorage.setItem(key, record);
  await Promise.all([useAssetStore, useProductImageDraftStore].map((store) => store.persist.rehydrate()));
}

test("what was gathered in one shop does not begin the next one's product", async () => {
  useAssetStore.getState().addAsset(KEY, { ...photo, status: "uploaded" });
  useBarcodeStore.getState().addBarcode(KEY, "626", "manual");
  const image = { assetId: "a", uri: photo.uri, imageType: "PRODUCT", isActive: true } as const;
  useProductImageDraftStore.getState().enqueueProductImage({ productId: KEY, image });
  const left = Object.entries({ ...localStorage }) as [string, string][];
  const gathered = () => [
    pictures().length,
    useBarcodeStore.getState().chats[KEY]?.barcodes.length ?? 0,
    useProductImageDraftStore.getState().queuedByProductId[KEY]?.length ?? 0,
  ];
  expect(gathered()).toEqual([1, 1, 1]);

  useBusinessStore.setState({ currentBusinessId: "yas" });
  await loadLate(left.filter(([key]) => key !== "business-storage"));
  expect(gathered()).toEqual([0, 0, 0]);
});

test("an upload that the end of the app has cut off goes on when the form opens", async () => {
  useAssetStore.getState().addAsset(KEY, { ...photo, status: "uploading" });
  const left = Object.entries({ ...localStorage }) as [string, string][];
  useAssetStore.setState({ chats: {} });
  const loading = loadLate(left);
  mountHook(() => useGatheredImages(KEY, useProductAssets(KEY), () => {}));
  await act(() => loading);
  await waitFor(() => expect(pictures()).toMatchObject([{ status: "uploaded" }]));
  expect(uploads.sent).toHaveLength(1);
});
