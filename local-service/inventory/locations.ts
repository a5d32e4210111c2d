/*
 * Keeps the storage locations of a branch and the variants assigned to them, and serves search,
 * contents and assignment changes. Locations and assignments are two flat lists joined by
 * locationId; a board belongs to its shelf only through its code, as A-01 does to A. The handlers
 * change the assignments in place, and storageLocationsOf reads the same data for the product
 * record. Codes are compared only after compactStorageCode has been applied to both sides.
 */
import { compactStorageCode } from "@/domain/inventory/storage-locations";
import { catalogOf } from "../catalog/records";
import { can, type Feature } from "../context";
import { bodyOf, ok, Refusal } from "../reply";
import { MAIN_BRANCH } from "../sample/branches";
import { type Place, records } from "../shop";
import { findVariant, titleOf } from "./stock";

interface Location {
  id: number;
  branchId: number;
  fullCode: string;
  title: string | null;
  levelName: string;
  active: boolean;
}

interface Assignment {
  variantId: number;
  locationId: number;
  isPrimary: boolean;
}

/** Three shelves with four boards each, and the sample products stored on them. */
const locationsOf = records("storage-locations", ({ business }) => {
  const locations = ["A", "B", "C"].flatMap((shelf, row): Location[] => {
    const at = { branchId: MAIN_BRANCH, active: true };
    // Shelves get the ids 10, 20 and 30, and a board adds its own number, so board C-02 is 32.
    const id = (row + 1) * 10;
    return [
      { ...at, id, fullCode: shelf, title: ["دیوار ورودی", "کنار صندوق", null][row], levelName: "قفسه" },
      ...[1, 2, 3, 4].map((board) => ({
        ...at,
        id: id + board,
        fullCode: `${shelf}-0${board}`,
        title: null,
        levelName: "طبقهٔ قفسه",
      })),
    ];
  });
  // The remainder spreads six variants over boards 11 to 14 and then starts again: variant 30, at
  // index 4, shares board 11 with variant 10. Variant 10 also gets a second place on C-02.
  const assignments: Assignment[] = [10, 11, 12, 20, 30, 70].flatMap((variantId, index) => [
    { variantId, locationId: 11 + (index % 4), isPrimary: true },
    ...(index === 0 ? [{ variantId, locationId: 32, isPrimary: false }] : []),
  ]);
  return business.filled === "empty" ? { locations: [], assignments: [] } : { locations, assignments };
});

/** Returns the storage locations of a variant, in the format of the product record. */
export function storageLocationsOf(place: Place, variantId: number) {
  const { locations, assignments } = locationsOf(place);
  return assignments
    .filter((one) => one.variantId === variantId)
    .flatMap(({ locationId, isPrimary }) => {
      // An assignment whose location does not exist is dropped from the result.
      const location = locations.find((one) => one.id === locationId);
      return location ? [{ ...location, locationId, isPrimary }] : [];
    });
}

export const storageLocations: Feature = (app) => {
  app.get("/v0/storage-locations/branches/:branchId/locations", can("inventory.view"), (c) => {
    const wanted = compactStorageCode(c.req.query("q") ?? "");
    // Part of a code or of a title is enough to match, and inactive locations are not offered.
    const found = locationsOf(c.var).locations.filter(
      (one) =>
        one.active &&
        one.branchId === Number(c.req.param("branchId")) &&
        [one.fullCode, one.title ?? ""].some((text) => compactStorageCode(text).includes(wanted)),
    );
    return ok(c, { locations: found.slice(0, Number(c.req.query("limit")) || 50) });
  });

  app.get("/v0/storage-locations/branches/:branchId/contents", can("inventory.view"), (c) => {
    const { locations, assignments } = locationsOf(c.var);
    const branchId = Number(c.req.param("branchId"));
    const code = compactStorageCode(c.req.query("code") ?? "");
    // Here the whole code has to match, unlike in the search above.
    const location = locations.find(
      (one) => one.branchId === branchId && compactStorageCode(one.fullCode) === code,
    );
    if (!location) throw new Refusal("NOT_FOUND", "محلی با این کد پیدا نشد", 404);
    const items = assignments.flatMap(({ variantId, locationId, isPrimary }) => {
      const place = locations.find((one) => one.id === locationId);
      const found = findVariant(c.var, variantId);
      // The hyphen keeps the prefix test within one shelf: A covers A-01 but would not cover a
      // code such as AB-01. In the untouched sample, A covers the six primary assignments and C
      // only the second place of variant 10.
      const isInside =
        place?.fullCode === location.fullCode || place?.fullCode.startsWith(`${location.fullCode}-`);
      if (!place || !found || !isInside) return [];
      return {
        variantId,
        locationId,
        isPrimary,
        productId: found.product.id,
        variantLabel: titleOf(c.var, variantId),
        barcode: found.variant.primaryBarcode,
        sku: found.variant.sku,
        fullCode: place.fullCode,
      };
    });
    return ok(c, { location, total: items.length, items });
  });

  app.post("/v0/storage-locations/assignments", can("inventory.locations.manage"), async (c) => {
    const { variantId, productId, locationId, isPrimary } = await bodyOf(c);
    const { locations, assignments } = locationsOf(c.var);
    const product = catalogOf(c.var).products.find((one) => one.id === productId);
    // A known productId assigns all variants of that product at once. Otherwise the single
    // variantId from the body is used.
    const variantIds = product ? product.variants.map((one) => one.id) : [Number(variantId)];
    const location = locations.find((one) => one.id === locationId);
    if (!location) throw new Refusal("NOT_FOUND", "محل پیدا نشد", 404);
    // Limits the change to the branch of the chosen location, so assignments of the same variant
    // in other branches stay as they are.
    const inBranch = (id: number) => locations.find((one) => one.id === id)?.branchId === location.branchId;
    for (const id of variantIds) {
      const own = assignments.filter((one) => one.variantId === id && inBranch(one.locationId));
      if (isPrimary) for (const one of own) one.isPrimary = one.locationId === location.id;
      // Sending the same assignment twice adds no duplicate. The first place of a variant in a
      // branch becomes its primary one even when isPrimary is not sent.
      if (!own.some((one) => one.locationId === location.id))
        assignments.push({ variantId: id, locationId: location.id, isPrimary: own.length === 0 });
    }
    return ok(c, { warnings: [] }, isPrimary ? "محل اصلی تغییر کرد" : `محل ${location.fullCode} ثبت شد`);
  });

  app.delete(
    "/v0/storage-locations/assignments/:variantId/:locationId",
    can("inventory.locations.manage"),
    (c) => {
      const { assignments } = locationsOf(c.var);
      const [variantId, locationId] = [Number(c.req.param("variantId")), Number(c.req.param("locationId"))];
      const index = assignments.findIndex(
        (one) => one.variantId === variantId && one.locationId === locationId,
      );
      // findIndex gives -1 when nothing matches, and splice(-1, 1) would remove the last
      // assignment in the list. Removing an assignment that is not there therefore changes nothing
      // and still succeeds.
      if (index >= 0) assignments.splice(index, 1);
      return ok(c, null, "محل برداشته شد");
    },
  );
};
