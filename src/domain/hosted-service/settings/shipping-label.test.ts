/*
 * Checks that stored label settings are completed field by field and limited to their ranges.
 */
import { DEFAULT_SHIPPING_LABEL_SETTINGS, resolveShippingLabelSettings } from "./shipping-label";

// A preset alone does not change the height of 150, and empty text counts as 0, raised to 40.
test.each([
  [undefined, {}],
  [{ preset: "A5_148x210", widthMm: null }, {}],
  [{ preset: "THERMAL_100x100" }, { preset: "THERMAL_100x100", heightMm: 150 }],
  [
    { widthMm: "120", heightMm: 400, pageMarginMm: 25, fontScale: 0.5 },
    { widthMm: 120, heightMm: 320, pageMarginMm: 20, fontScale: 0.8 },
  ],
  [
    { widthMm: "wide", heightMm: "", fontScale: "big" },
    { widthMm: 40, heightMm: 40, fontScale: 0.8 },
  ],
])("%j is completed", (stored, expected) => {
  expect(resolveShippingLabelSettings(stored)).toEqual({ ...DEFAULT_SHIPPING_LABEL_SETTINGS, ...expected });
});
