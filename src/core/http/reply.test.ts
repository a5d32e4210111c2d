/*
 * Runs made-up replies through readReply and pins what callers learn from a failure: its kind, the
 * text for the user and the code. A second group of checks covers the shape readers, both through
 * readReply and directly. The expected text is FALLBACK wherever the reply holds no sentence fit
 * to show.
 */
import { NETWORK_ERROR_MESSAGE, NetworkRequestError } from "../errors";
import { asResult, noReply } from "./api";
import { codeOf, type FailureKind, isForbidden, readReply } from "./reply";
import { amount, anything, list, listOrEmpty, orNull, record, text } from "./shape";

const FALLBACK = "سفارش‌ها دریافت نشد";
const reply = (status: number, body: unknown) => asResult({ ok: status < 300, status, body });
/**
 * Gives undefined when nothing is thrown, so a reply that is wrongly accepted fails the match.
 */
const failureOf = (read: () => unknown) => {
  try {
    read();
  } catch (error) {
    return error;
  }
};

// Below 500, failureOf gives "unanswered" only for a NetworkRequestError, a 408 or a done-before
// code. The 403 page therefore has to arrive as the first of these, while the 413 page stays a
// refusal.
test.each<[string, ReturnType<typeof reply>, FailureKind, string]>([
  ["no reply", noReply(new NetworkRequestError("offline")), "unanswered", NETWORK_ERROR_MESSAGE],
  ["a breakdown, whatever it says", reply(500, { success: false, message: "نشد" }), "unanswered", "نشد"],
  ["a gateway's page", reply(403, "<html>دسترسی محدود است</html>"), "unanswered", NETWORK_ERROR_MESSAGE],
  ["a gateway's page about a photo", reply(413, "\n<html>حجم زیاد است</html>"), "refused", FALLBACK],
  [
    "a refusal",
    reply(409, { error: "SOLD", message: "این کالا فروش رفته" }),
    "refused",
    "این کالا فروش رفته",
  ],
  [
    "a refusal under a good status",
    reply(200, { success: false, error: "کد تکراری" }),
    "refused",
    "کد تکراری",
  ],
  ["a refusal in English", reply(400, { message: "Bad request" }), "refused", FALLBACK],
  [
    "a refusal whose sentence stands among its errors",
    reply(400, { message: "Bad request", errors: [{ detail: "نام کالا تکراری است" }] }),
    "refused",
    "نام کالا تکراری است",
  ],
  [
    "an earlier try that was carried out",
    reply(409, { error: "OPEN_BALANCE_CONFLICT" }),
    "unanswered",
    FALLBACK,
  ],
  ["a page in place of a record", reply(200, "<html>"), "unreadable", FALLBACK],
  ["a reply that was cut short", reply(200, '{"success":true,"payl'), "unreadable", FALLBACK],
  [
    "a reply without what was asked for",
    reply(200, { success: true, payload: null }),
    "unreadable",
    FALLBACK,
  ],
])("%s", (_, result, kind, message) => {
  expect(failureOf(() => readReply(result, FALLBACK, record()))).toMatchObject({ kind, message });
});

test("whoever lacks a right is told apart, whether by status or by code", () => {
  const error = (status: number, code: string) =>
    failureOf(() => readReply(reply(status, { success: false, error: code }), FALLBACK, anything));
  expect(isForbidden(error(403, "ANY"))).toBe(true);
  expect(isForbidden(error(200, "PERMISSION_DENIED"))).toBe(true);
  expect(isForbidden(error(403, "BUSINESS_SELECTION_REQUIRED"))).toBe(false);
  // The code is trimmed before it is tested, as the pattern admits no spaces.
  expect(codeOf(error(409, " SOLD "))).toBe("SOLD");
});

// The first code is found one level down, through reasonIn. In the second case CODE rejects
// "Conflict", a capital followed by a small letter, so the search goes on to the message.
test.each<[string, object]>([
  ["deep inside", { payload: { error: "PRICE_CHANGED" } }],
  ["in an English sentence", { error: "Conflict", message: "409 PRICE_CHANGED" }],
])("the service's reason is found %s", (_, body) => {
  const error = failureOf(() => readReply(reply(409, body), FALLBACK, anything));
  expect(codeOf(error)).toBe("PRICE_CHANGED");
});

test("a record is checked where a screen would break, and taken as it is elsewhere", () => {
  type Order = { number: string; total: number; lines: object[]; tags: object[]; weight: number | null };
  const read = record<Order>({
    number: text,
    total: amount,
    lines: list(record()),
    tags: listOrEmpty(record()),
    weight: orNull(amount),
  });
  // Without `payload` or `success`, the whole body counts as the payload. The "?" fails amount,
  // which orNull turns into null.
  const order = { number: 10458, total: "12.5", lines: [{}], tags: null, weight: "?", note: "الف" };
  expect(readReply(reply(200, order), FALLBACK, read).payload).toEqual({
    number: "10458",
    total: 12.5,
    lines: [{}],
    tags: [],
    weight: null,
    note: "الف",
  });
  // An empty total has to throw, since Number("") would make it 0. Called directly, the reader's
  // TypeError is not wrapped in an ApiError.
  for (const broken of [{ total: null }, { total: "" }, { lines: null }, { lines: [null] }, { number: {} }])
    expect(() => read({ ...order, ...broken })).toThrow(TypeError);
});
