/*
 * Shows and changes the logo and colours that the studio uses for a shop, filling in what the shop
 * has not set itself.
 */
import { type Ctx, can, type Feature } from "../context";
import { assetOf, pictureAssetId } from "../files";
import { bodyOf, invalid, ok } from "../reply";
import { studioOf } from "./records";

const STOREFRONT_COLORS = { primaryColor: "#0F766E", secondaryColor: "#EA580C" };
/**
 * Takes exactly six hex digits in either case, so "#0f766e" passes and "#fff" does not.
 */
const COLOR = /^#[0-9a-f]{6}$/i;

function showKit(c: Ctx) {
  const { logoAssetId, primaryColor, secondaryColor, ...shown } = studioOf(c.var).brand;
  const isEmpty = c.var.business.filled === "empty";
  // The storefront colours step in only if both are missing. With one colour set, the other is
  // sent as stored.
  const colorsFromStorefront = !primaryColor && !secondaryColor;
  const own = logoAssetId ? assetOf(c, logoAssetId) : null;
  const business = isEmpty ? null : assetOf(c, pictureAssetId("tableware"));
  // The kit's own logo wins over the business picture, and `source` names the one used.
  return {
    logo: { url: (own ?? business)?.url ?? null, source: own ? "KIT" : business ? "BUSINESS" : "NONE" },
    ...(colorsFromStorefront && !isEmpty ? STOREFRONT_COLORS : { primaryColor, secondaryColor }),
    colorsFromStorefront,
    ...shown,
  };
}

export const brandKit: Feature = (app) => {
  app.get("/v0/assets/studio/brand-kit", can("studio.view"), (c) => ok(c, showKit(c)));

  app.put("/v0/assets/studio/brand-kit", can("studio.manage"), async (c) => {
    const change = await bodyOf(c);
    // Null and missing colours skip the check, so a colour can be cleared by sending null.
    const colors = [change.primaryColor, change.secondaryColor].filter((color) => color != null);
    if (!colors.every((color) => COLOR.test(String(color)))) return invalid(c, "رنگ معتبر نیست");
    // Keys that are not in the body keep their value.
    Object.assign(studioOf(c.var).brand, change);
    return ok(c, showKit(c));
  });
};
