/*
 * Tests the value schemas of the sales wire format and the helpers for canonical text, hashing and
 * document ids. Accepted values are decoded and encoded back, which must return the written form
 * unchanged, while refused values must give an exact list of messages. Hashing is compared with
 * Node's own crypto and Buffer, and the UUID test uses a fixed id so that the resulting bytes can
 * be predicted.
 */
import { createHash } from "node:crypto";
import { z } from "zod";
import {
  bytesFromUuidV4,
  newStockDocumentId,
  randomDigitsOfUuidV4,
} from "@/domain/documents/stock-document-id";
import { exchangeRate } from "@/domain/money/rate";
import { canonicalJSON } from "./canonical-json";
import { salesWire as wire } from "./sales-wire";
import { sha256Hex, utf8BytesByHand } from "./sha256";

/**
 * A successful decode has no error, so an empty list means the value was accepted. The cast lets
 * the tables pass values of the wrong type.
 */
const messagesOf = (schema: z.ZodType, value: unknown) =>
  z.safeDecode(schema, value as never).error?.issues.map((issue) => issue.message) ?? [];

/**
 * The largest amount that is accepted; the next table shows that 21 digits are too many.
 */
const NINES = "9".repeat(20);

// Shows the scale of the decoded bigints: quantities and percentages count thousandths, so "1.5"
// becomes 1500n and "100" percent becomes 100_000n. Amounts are whole numbers.
test.each<[keyof typeof wire, unknown, unknown]>([
  ["amountValue", NINES, 10n ** 20n - 1n],
  ["signedAmountValue", `-${NINES}`, 1n - 10n ** 20n],
  ["positiveQuantity", "1.5", 1500n],
  ["positiveQuantity", "0.001", 1n],
  ["nonNegativeQuantity", "0", 0n],
  ["signedQuantity", "-0.5", -500n],
  ["percentValue", "100", 100_000n],
  ["moneyValue", { amount: "-5", currency: "IRR" }, { amount: -5n, currency: "IRR" }],
  ["exchangeRateValue", { from: "USD", to: "IRR", value: "1.2345" }, exchangeRate("USD", "IRR", "1.2345")],
  ["deviceNumberValue", "9223372036854775807", 2n ** 63n - 1n],
  ["instant", "2024-01-01T00:00:00.000Z", new Date(Date.UTC(2024, 0, 1))],
  ["businessDate", "2024-02-29", "2024-02-29"],
])("%s reads %p and writes it back", (name, written, value) => {
  const schema = wire[name] as z.ZodType;
  expect(z.decode(schema, written as never)).toEqual(value);
  // Catches a schema that reads a value correctly but would write it differently, for example with
  // trailing zeros.
  expect(z.encode(schema, value as never)).toEqual(written);
});

const TOO_LONG = "مبلغ از سقف قابل ذخیره بیشتر است.";

// Number and order of messages both matter. "1,000" breaks two rules and "01" only one. For "0.5"
// from USD to USD only the minimum is reported, not the equal currencies. Where the text of a
// message does not matter, any string is accepted, but there must still be exactly one.
test.each<[keyof typeof wire, unknown, (string | number)[]]>([
  ["amountValue", "9".repeat(21), [TOO_LONG]],
  ["signedAmountValue", "9".repeat(21), [TOO_LONG]],
  ["amountValue", "01", [expect.stringContaining("بدون اعشار و جداکننده")]],
  ["amountValue", "1,000", [expect.stringContaining("بدون اعشار و جداکننده"), "مبلغ نامعتبر است."]],
  ["positiveAmountValue", "0", ["مبلغ باید بیشتر از صفر باشد."]],
  ["positiveQuantity", "0", ["مقدار باید بیشتر از صفر باشد."]],
  ["positiveQuantity", "1000000000000000", ["مقدار باید بیشتر از صفر باشد."]],
  ["signedQuantity", "-0", ["مقدار نامعتبر است."]],
  ["percentValue", "12.50", [expect.stringContaining("بدون صفر انتهایی")]],
  ["percentValue", "100.001", ["درصد باید بین ۰ تا ۱۰۰ باشد."]],
  ["exchangeRateValue", { from: "USD", to: "USD", value: "1" }, ["دو سوی نرخ یک ارز است."]],
  ["exchangeRateValue", { from: "USD", to: "USD", value: "0.5" }, [expect.stringContaining("دست‌کم ۱")]],
  ["exchangeRateValue", { from: "TMN", to: "IRR", value: "10" }, [expect.stringContaining("نرخ ثابت ۱۰")]],
  ["deviceNumberValue", "9223372036854775808", ["شمارهٔ دستگاه از سقف BigInt بیشتر است."]],
  ["businessDate", "2023-02-29", [expect.any(String)]],
  ["businessDate", "1899-12-31", [expect.any(String)]],
  ["instant", "2024-02-30T10:00:00.000Z", ["زمان نامعتبر است."]],
  ["instant", "2024-01-01T00:00:00Z", [expect.stringContaining("میلی‌ثانیه"), "زمان نامعتبر است."]],
  ["uuidV7Id", "0190A0B0-0000-7000-8000-000000000001", [expect.any(String)]],
  ["intId", 2 ** 31, [expect.any(String)]],
  ["intId", "1", [expect.any(String)]],
])("%s refuses %p, naming every broken rule", (name, value, messages) => {
  expect(messagesOf(wire[name] as z.ZodType, value)).toEqual(messages);
});

test("free text is measured in UTF-16 units and has no space at its ends", () => {
  const short = wire.text(10);
  // The zero-width non-joiner inside a Persian word is allowed and must not be taken for a space.
  expect(messagesOf(short, "می\u200C")).toEqual([]);
  expect(messagesOf(short, "ا".repeat(11))).toEqual(["متن حداکثر ۱۰ نویسه است."]);
  // Ten letters and a space are 11 units, so this breaks the length rule and the rule about the
  // ends at once.
  expect(messagesOf(short, `${"ا".repeat(10)} `)).toHaveLength(2);
  expect(messagesOf(short, "")).toHaveLength(1);
});

// In objects, keys holding null or an empty array are left out but an empty object stays; in
// arrays both become null, so positions are kept. Keys are sorted as text: "10" comes before "9",
// although JavaScript itself would list 9 first.
test.each([
  [{ b: 1, a: null, c: [], d: {} }, '{"b":1,"d":{}}'],
  [[null, [], 1], "[null,null,1]"],
  [{ "10": 1, "9": 2, a: -0, B: "می\u200C\n\u0001" }, '{"10":1,"9":2,"B":"می\u200C\\n\\u0001","a":0}'],
  [[], "null"],
  [undefined, "null"],
])("the canonical text of %p", (value, expected) => {
  expect(canonicalJSON(value)).toBe(expected);
});

// JSON.stringify would write NaN as null, which would give different values the same text; here it
// must throw, even deep inside a value.
test("what has no text of its own cannot be hashed", () => {
  expect(() => canonicalJSON({ a: [Number.NaN] })).toThrow(new TypeError("cannot hash a number"));
  expect(() => canonicalJSON({ a: 1n })).toThrow(new TypeError("cannot hash a bigint"));
});

test("hashes like everyone else, at every length around a block", () => {
  // The repeated text gives lengths 0 to 129, which cover the points around 56, 64, 120 and 128
  // bytes where SHA-256 padding starts a new block. The Persian text with an emoji covers
  // characters of several bytes.
  for (const text of [
    "",
    "فروش می‌شود 🛒 é",
    ..."a"
      .repeat(130)
      .split("")
      .map((_, n) => "x".repeat(n)),
  ]) {
    expect(sha256Hex(text)).toBe(createHash("sha256").update(text, "utf8").digest("hex"));
    expect(utf8BytesByHand(text)).toEqual([...Buffer.from(text, "utf8")]);
  }
});

test("document ids are new each time and pass for ids of documents", () => {
  const ids = Array.from({ length: 500 }, newStockDocumentId);
  expect(new Set(ids).size).toBe(500);
  // Keeps the ids that fail, so a failing test prints them instead of just a count.
  expect(ids.filter((id) => !wire.uuidV7Id.safeParse(id).success)).toEqual([]);
});

// A version 4 UUID has 32 hex digits, of which the version digit and the variant digit are not
// fully random. The 30 others make 15 bytes, so 16 bytes need a second UUID.
test("a device without a random source draws fifteen bytes from each UUID", () => {
  const uuid = "01234567-89AB-4CDE-8F01-23456789ABCD";
  const source = jest.fn(() => uuid);
  const bytes = bytesFromUuidV4(source)(new Uint8Array(16));
  expect(source).toHaveBeenCalledTimes(2);
  // These bytes span the places where the digits 4 and 8 were taken out: AB, then CDE and F01
  // joined into CD EF 01.
  expect(Array.from(bytes.subarray(5, 9))).toEqual([0xab, 0xcd, 0xef, 0x01]);
  // Byte 15 is the first one of the second UUID, so it starts again at 01.
  expect(bytes[15]).toBe(0x01);
  expect(() => randomDigitsOfUuidV4(uuid.slice(1))).toThrow("شناسهٔ تصادفی دستگاه نامعتبر است.");
});
