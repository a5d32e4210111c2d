/*
 * Keeps a shop's shipping origin and derives its shipping zones from it.
 */
import { can, type Feature } from "./context";
import { bodyOf, ok } from "./reply";
import { records } from "./shop";

const originOf = records(
  "shipping-origin",
  ({ business }): Record<string, unknown> =>
    business.filled === "empty"
      ? {}
      : {
          originProvince: "تهران",
          originCity: "تهران",
          originAddress: "خیابان پیروزی، نبش کوچهٔ نارون، پلاک ۱۲",
          originPostalCode: "1776543210",
          originLatitude: 35.69,
          originLongitude: 51.47,
        },
);

/** Where a shop ships from, and the zones that it ships to. */
export const shipping: Feature = (app) => {
  app.get("/v0/shipping/origin", can("shipping.manage"), (c) => ok(c, originOf(c.var)));

  // Merges the sent fields into the stored origin. Fields that are not sent keep their values, and
  // the reply is the whole origin.
  app.patch("/v0/shipping/origin", can("shipping.manage"), async (c) =>
    ok(c, Object.assign(originOf(c.var), await bodyOf(c)), "مبدا ارسال ذخیره شد"),
  );

  app.get("/v0/shipping/zones", can("shipping.manage"), (c) => {
    // Without an origin city there are no zones, so a shop that starts empty gets them only after
    // saving one.
    const hasOrigin = Boolean(originOf(c.var).originCity);
    return ok(c, hasOrigin ? [{ name: "شهر فروشگاه" }, { name: "سراسر کشور" }] : []);
  });
};
