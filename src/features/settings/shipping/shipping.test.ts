/*
 * Runs the hook that saves a shop's origin against a test service, then checks two pure helpers on
 * input they must reject or clean. The first test signs in before it mounts the hook, then saves
 * the same input twice: once with working replies and once with the zone list refused.
 */
import { act } from "@testing-library/react";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { normalizePostalCode, toShopOrigin, useUpdateShippingOrigin } from "./api";

// The twelve Persian digits around the hyphen become Latin and are cut to ten, the city is
// trimmed, and the blank address becomes null.
test("a saved origin counts as saved, whether or not its areas can be counted", async () => {
  const app = startService();
  await app.signIn("owner");
  const update = mountHook(useUpdateShippingOrigin);
  const input = { province: "قم", city: " کهک ", address: " ", postalCode: "۱۲۳۴۵-۶۷۸۹۰۱۲" };
  const saved = await act(() => update.current.mutateAsync(input));
  expect(saved).toMatchObject({
    zoneCount: 2,
    origin: { originCity: "کهک", originAddress: null, originPostalCode: "1234567890" },
  });
  // The refusal is queued only after the first save, so it hits the second one: that save still
  // resolves, with a null count instead of an error.
  app.service.next("/v0/shipping/zones", { refuse: { status: 500 } });
  expect(await act(() => update.current.mutateAsync(input))).toMatchObject({ zoneCount: null });
});

test("what is no text or place reads as nothing", () => {
  expect(normalizePostalCode(undefined)).toBe("");
  // A coordinate counts only if it is a number: the string "35" gives null, while 51 is kept.
  expect(toShopOrigin({ originCity: " ", originLatitude: "35", originLongitude: 51 })).toMatchObject({
    originCity: null,
    originLatitude: null,
    originLongitude: 51,
  });
});
