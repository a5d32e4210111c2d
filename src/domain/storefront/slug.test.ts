/*
 * Checks how shop names become store addresses, which alternatives follow a taken address, and
 * which labels a host name accepts.
 */
import {
  isStorefrontSlug,
  sandboxSlugCandidates,
  storeAddressAlternatives,
  suggestStoreAddress,
} from "./slug";

// Words are added whole up to 20 characters: "pvshak-bchganh-ni-ni" is exactly 20, so the last
// word is dropped. A first word that is too long is cut instead.
test.each([
  ["گالری نارون", "galri-narvn"],
  ["۱۲۳ کالا", "123-kala"],
  ["Online Shop 24", "shop-24"],
  ["فروشگاه", "frvshgah"],
  ["پوشاک بچگانه نی‌نی‌لند", "pvshak-bchganh-ni-ni"],
  ["abcdefghijklmnopqrstuvwxyz", "abcdefghijklmnopqrst"],
  ["ab", ""],
])("the address suggested for %s is %s", (name, address) => {
  expect(suggestStoreAddress(name)).toBe(address);
});

// The stem needs three characters before the number, so "ab-3" yields nothing.
test.each([
  ["galri-narvn", ["galri-narvn-2", "galri-narvn-3"]],
  ["shop-7", ["shop-8", "shop-9"]],
  ["shop-", ["shop-2", "shop-3"]],
  ["abcdefghijklmnopqrst", ["abcdefghijklmnopqr-2", "abcdefghijklmnopqr-3"]],
  ["ab-3", []],
])("when %s is taken, %j are tried", (address, alternatives) => {
  expect(storeAddressAlternatives(address, 2)).toEqual(alternatives);
});

test.each([
  ["a".repeat(63), true],
  ["a".repeat(64), false],
  ["a--b", true],
  ["-shop", false],
  ["Shop", false],
  ["shop\n", false],
  ["www", false],
])("%j as a site's label: %s", (label, valid) => {
  expect(isStorefrontSlug(label)).toBe(valid);
});

test("a practice copy's label never outgrows a host label", () => {
  // The suffix takes its room from the stem: 63 - 5 = 58, then 63 - 6 = 57.
  const [first, second] = sandboxSlugCandidates("a".repeat(63));
  expect([first, second]).toEqual([`${"a".repeat(58)}-test`, `${"a".repeat(57)}-test2`]);
});
