/*
 * Checks which lens buttons the scanner offers, which lens it starts with and which button is
 * marked, using lens names as test data.
 */
import { activePreset, chooseLens, lensPresets } from "./lens-presets";

const ULTRA = "Back Ultra Wide Camera";
const WIDE = "Back Wide Camera";
const TELE = "Back Telephoto Camera";

// In the third row no name counts as the wide lens, since "dual" and "ultra" are excluded, so the
// first lens becomes the main one. Without lenses, two zoom levels take their place.
test.each([
  [[ULTRA, WIDE, TELE], ["0.5x", "1x", "2x"], WIDE],
  [["Back Camera"], ["1x"], "Back Camera"],
  [["Back Camera", "Back Dual Wide Camera", ULTRA], ["0.5x", "1x"], "Back Camera"],
  [[], ["1x", "2x"], undefined],
])("with the lenses %j the scanner offers %j", (lenses, labels, chosen) => {
  expect(lensPresets(lenses).map(({ label }) => label)).toEqual(labels);
  expect(chooseLens(lenses, undefined)).toBe(chosen);
});

test("the user's lens stays while the phone has it", () => {
  expect(chooseLens([ULTRA, WIDE, TELE], TELE)).toBe(TELE);
  expect(chooseLens([ULTRA, WIDE], TELE)).toBe(WIDE);
});

test("without lenses the zoom says which button is on", () => {
  const presets = lensPresets([]);
  expect([0, 0.35].map((zoom) => activePreset(presets, undefined, zoom)?.label)).toEqual(["1x", "2x"]);
});
