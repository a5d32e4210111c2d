import { formatUnitLabel, formatUnitTypeLabel, resolveUnitTypeKey } from "./unit-labels";

test.each([
  [{ type: " weight ", typeLabel: "عدد" }, "WEIGHT", "وزنی (کیلوگرم)", "عدد"],
  [{ typeLabel: "حجمی" }, null, "حجمی", "حجمی"],
  [{ typeLabel: "حجمی", baseUnitLabel: "لیتر" }, "VOLUME", "حجمی (لیتر)", "حجمی (لیتر)"],
  [{ name: "میلی متر" }, "LENGTH", "طولی (متر)", "میلی متر"],
  [{ typeLabel: " ", name: "" }, null, "", ""],
  [undefined, null, "", ""],
])("the unit %j", (unit, type, standard, own) => {
  expect(resolveUnitTypeKey(unit)).toBe(type);
  expect(formatUnitTypeLabel(unit)).toBe(standard);
  expect(formatUnitLabel(unit)).toBe(own);
});
