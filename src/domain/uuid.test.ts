/*
 * Checks that the time fills the first 48 bits of an id as hex digits, and that dates before 1970
 * and invalid dates count as 0.
 */
import { generateUuidV7 } from "./uuid";

test.each([
  [new Date(0x0198_1234_5678), "01981234-5678"],
  [new Date(-5), "00000000-0000"],
  [new Date(Number.NaN), "00000000-0000"],
])("an id made at %s begins with %s and is of version 7", (date, start) => {
  expect(generateUuidV7(date)).toMatch(new RegExp(`^${start}-7[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$`));
});
