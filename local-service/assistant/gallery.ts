/*
 * Serves the shop's photos in pages, cut from a list that is built anew for each request.
 */
import { catalogOf } from "../catalog/records";
import type { Ctx, Feature } from "../context";
import { assetOf, filesOf, pictureAssetId } from "../files";
import { ok } from "../reply";

/** Returns all stored images, the last stored first, then the drawings of the sample products. */
function photosOf(c: Ctx) {
  const uploaded = [...filesOf(c.var).values()].filter(({ type }) => type.startsWith("image/")).reverse();
  // Keyed by picture, so products that share one give a single photo, at the first product's place
  // but with the last one's name.
  const drawn = new Map(
    catalogOf(c.var).products.flatMap(({ name, picture }) =>
      picture ? [[picture, { ...assetOf(c, pictureAssetId(picture)), name, type: "photo" }]] : [],
    ),
  );
  return [...uploaded.map(({ id }) => assetOf(c, id)), ...drawn.values()];
}

export const gallery: Feature = (app) => {
  app.get("/v0/assets", (c) => {
    const photos = photosOf(c);
    const limit = Number(c.req.query("limit") ?? 30);
    const offset = Number(c.req.query("offset") ?? 0);
    // `total` counts the photos before the cut: with 45 photos, offset 30 and limit 30 give 15
    // photos and a total of 45.
    return ok(c, { assets: photos.slice(offset, offset + limit), total: photos.length, limit, offset });
  });
};
