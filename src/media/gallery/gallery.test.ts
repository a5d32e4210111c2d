/*
 * Checks how raw gallery records become photos with an id and a display URL, and how fetched pages
 * are joined into one list. The paging case starts a test service and signs in before it asks for
 * pages.
 */
import { startService } from "../../../test/service";
import { listBusinessGalleryPhotos } from "./api";
import {
  flattenBusinessGalleryPages,
  normalizePhotoRecord,
  resolveBusinessGalleryPhotoUrl,
} from "./gallery-photos";

/**
 * The fields of a case are spread last, so they can blank out the default `id` or `url`.
 */
const photo = (fields: object) => normalizePhotoRecord({ id: "a", url: "https://x.ir/a.jpg", ...fields });

test.each([
  [{ id: 42 }, "42"],
  [{ id: null, assetId: "b" }, "b"],
  [{ url: "" }, undefined],
  [{ id: " " }, undefined],
])("a record with %j has the id %s", (fields, id) => {
  expect(photo(fields)?.id).toBe(id);
});

test.each([
  [{}, "thumbnail", "https://x.ir/a.jpg"],
  [{ url: "", objectAddress: "store/a.jpg" }, "thumbnail", ""],
  [
    { thumbnailUrls: ["https://x.ir/s.webp"], url: "", objectAddress: "store/a.jpg" },
    "thumbnail",
    "https://x.ir/s.webp",
  ],
  [{ thumbnailUrls: ["https://x.ir/s.webp"] }, "full", "https://x.ir/a.jpg"],
] as const)("%j as %s is shown from %j", (fields, variant, url) => {
  const record = photo(fields);
  expect(record && resolveBusinessGalleryPhotoUrl(record, variant)).toBe(url);
});

test("the pages of the archive follow each other, and no picture comes twice", async () => {
  const { signIn } = startService();
  await signIn("owner");
  const first = await listBusinessGalleryPhotos({ limit: 5 });
  // Offset 4 makes the second page repeat the last picture of the first, so 5 + 5 - 1 = 9 remain.
  const second = await listBusinessGalleryPhotos({ limit: 5, offset: 4 });
  expect(first.assets).toHaveLength(5);
  expect(first.total).toBeGreaterThan(5);
  expect(flattenBusinessGalleryPages([first, second])).toHaveLength(9);
});
