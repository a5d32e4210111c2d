/*
 * Checks how `unwrapEnvelope` sorts API results into a returned payload, a `FinanceAccessError` or
 * a `FinanceApiError`. `replied` and `failed` build the two kinds of result, and `failureOf` turns
 * a thrown error into a plain object, so that the table can compare name, message, code and status
 * at once.
 */
import { NETWORK_ERROR_MESSAGE, NetworkRequestError } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { unwrapEnvelope } from "./envelope";

const FALLBACK = "خطا در دریافت حساب";
const replied = (data: unknown): ApiResult<unknown> => ({ data, error: null, status: 200 });
const failed = (status: number, value: unknown): ApiResult<unknown> => ({
  data: null,
  error: { status, value },
  status,
});

/**
 * If nothing is thrown, the unwrapped reply is returned, and its `payload` field makes the
 * comparison with an expected error fail.
 */
function failureOf(result: ApiResult<unknown>) {
  try {
    return unwrapEnvelope(result, FALLBACK);
  } catch (error) {
    const { name, message, code, status } = error as Error & { code?: string; status?: number };
    return { name, message, code, status };
  }
}

// Only null and undefined count as a missing payload, so 0, false and an empty text must come
// through. The blank message becomes an empty one.
test.each([[0], [false], [""], [{ accounts: [] }]])("the payload %j is handed on", (payload) => {
  expect(unwrapEnvelope(replied({ payload, message: " " }), FALLBACK)).toEqual({ payload, message: "" });
});

const access = (message: string, code?: string) => ({ name: "FinanceAccessError", message, code });
/**
 * A status is expected only where the HTTP status told of the failure. Refusals under status 200
 * leave it undefined.
 */
const refusal = (message: string, code?: string, status?: number) => ({
  name: "FinanceApiError",
  message,
  code,
  status,
});

test.each<[string, ApiResult<unknown>, object]>([
  ["403 without a body", failed(403, ""), access("دسترسی ندارید")],
  [
    "403 with any code",
    failed(403, { code: "PLAN_ENDED", message: "طرح شما تمام شده است" }),
    access("طرح شما تمام شده است", "PLAN_ENDED"),
  ],
  [
    "403 that asks for another business",
    failed(403, { code: "BUSINESS_SELECTION_REQUIRED", message: "کسب‌وکار انتخاب کنید" }),
    refusal("کسب‌وکار انتخاب کنید", "BUSINESS_SELECTION_REQUIRED", 403),
  ],
  [
    "English texts",
    failed(500, { error: "LEDGER_LOCKED", message: "try later" }),
    refusal(FALLBACK, "LEDGER_LOCKED", 500),
  ],
  [
    "no connection",
    failed(503, new NetworkRequestError("offline")),
    refusal(NETWORK_ERROR_MESSAGE, undefined, 503),
  ],
  ["a page of some gateway", replied("<html>"), refusal(FALLBACK)],
  [
    "no payload",
    replied({ success: true, payload: null, message: "هنوز آماده نیست" }),
    refusal("هنوز آماده نیست"),
  ],
  [
    "an access code under status 200",
    replied({ success: false, error: " ", code: "DATA_SCOPE_DENIED" }),
    access("دسترسی ندارید", "DATA_SCOPE_DENIED"),
  ],
  [
    "a refusal under status 200",
    replied({ success: false, payload: {}, error: "LIMIT", message: "سقف پر شده است" }),
    refusal("سقف پر شده است", "LIMIT"),
  ],
])("%s is a failure", (_, result, expected) => {
  // The row's values are spread last, so they replace the undefined ones wherever a row names a
  // code or status.
  expect(failureOf(result)).toEqual({ code: undefined, status: undefined, ...expected });
});
