import {
  GENERIC_ERROR_MESSAGE,
  getUserFacingErrorMessage,
  isNetworkFailure,
  NETWORK_ERROR_MESSAGE,
  NetworkRequestError,
  TIMEOUT_ERROR_MESSAGE,
} from "./errors";

const FALLBACK = "ذخیره نشد";

it.each<[string, unknown, string]>([
  [
    "a time-out inside a result",
    { status: 503, value: new NetworkRequestError("timeout") },
    TIMEOUT_ERROR_MESSAGE,
  ],
  ["the platform's offline text", new TypeError("Network request failed"), NETWORK_ERROR_MESSAGE],
  ["a socket that timed out", new Error("connect ETIMEDOUT 10.0.0.1"), TIMEOUT_ERROR_MESSAGE],
  ["a bare time-out", new Error("Timeout of 5 s"), TIMEOUT_ERROR_MESSAGE],
  ["an English server text", { value: { message: "Internal Server Error" } }, FALLBACK],
  ["a download that failed is no network text", "download failed", FALLBACK],
  [
    "the server's Persian message",
    { status: 400, value: { message: " موجودی کافی نیست " } },
    "موجودی کافی نیست",
  ],
  ["network words before Persian ones", "خطای socket", NETWORK_ERROR_MESSAGE],
  ["an empty value beside a message", { value: "", message: "کد تکراری است" }, "کد تکراری است"],
  ["an empty error hides the data", { message: " ", error: "", data: { message: "متن" } }, FALLBACK],
  ["a reason too deep to be one", { value: { value: { value: { value: "متن" } } } }, FALLBACK],
  ["an object as text", "[object Object]", FALLBACK],
  [
    "a known code over any message",
    { value: { error: "CURRENCY_RATE_REQUIRED", message: "نه" } },
    "قیمت این کالا به ارز دیگری است؛ برای فروش، نرخ آن را در تنظیمات، «نرخ طلا و ارز»، ثبت کنید یا قیمت را به پول فروشگاه بنویسید",
  ],
])("words %s for the user", (_, failure, message) => {
  expect(getUserFacingErrorMessage(failure, FALLBACK)).toBe(message);
});

it("has a sentence of its own without a fallback", () => {
  expect(getUserFacingErrorMessage(null)).toBe(GENERIC_ERROR_MESSAGE);
  expect(isNetworkFailure({ value: new NetworkRequestError("offline") })).toBe(true);
  expect(isNetworkFailure({ value: { message: "کد تکراری است" } })).toBe(false);
});
