/*
 * Checks the place lookups against the real table of provinces, so a changed name, id or order
 * there can fail these tests. They cover spelling variants, searches by part of a name, the tie
 * between a city and its province, and names that the table lacks.
 */
import { IRAN_PROVINCES } from "./iran-provinces";
import {
  canonicalizeLocation,
  getProvinceByName,
  resolveCityName,
  searchCities,
  searchProvinces,
} from "./location-search";

test("a name is found however it was typed", () => {
  for (const typed of ["نجف آباد", "نجف‌آباد", "نجفآباد", " نجف اباد "]) {
    expect(resolveCityName({ province: "اصفهان", city: typed })).toBe("نجف‌آباد");
  }
  expect(resolveCityName({ province: "مازندران", city: "قایمشهر" })).toBe("قائم‌شهر");
  // U+0643 is the Arabic kaf, which looks much like the Persian one but is another character.
  expect(getProvinceByName("\u0643رمانشاه")?.id).toBe(13);
  // A zero-width non-joiner and a space leave nothing to search for.
  expect(getProvinceByName("\u200c ")).toBeNull();
});

test.each([
  ["خراسان", [5, 28, 29]],
  ["اذربا\u064aجان", [6, 7]],
  [" \u200c", IRAN_PROVINCES.map(({ id }) => id)],
  ["tehran", []],
])("provinces for %j", (query, ids) => {
  // `toEqual` also compares the sequence, so results must keep the table's order.
  expect(searchProvinces(query).map(({ id }) => id)).toEqual(ids);
});

test("cities belong to the province that is named with them", () => {
  expect(searchCities({ province: "تهران", query: "شهر" })).toEqual(["اسلامشهر", "شهریار"]);
  // Part of a province name finds provinces but no cities.
  expect(searchCities({ province: "خراسان" })).toEqual([]);
  // The same name is a province and a city of another province, so the city must be looked up only
  // within the province given.
  expect(resolveCityName({ province: "البرز", city: "البرز" })).toBeNull();
  expect(resolveCityName({ province: "قزوین", city: "البرز" })).toBe("البرز");
});

test("known places take the table's spelling, others stay as typed", () => {
  expect(canonicalizeLocation({ province: "اذربایجان غربی", city: "میاندواب" })).toEqual({
    province: "آذربایجان غربی",
    city: "میاندوآب",
  });
  expect(canonicalizeLocation({ province: "tehran ", city: null })).toEqual({
    province: "tehran ",
    city: "",
  });
});
