/*
 * Checks which replies end the session or ask for a business. Each row runs twice, because a
 * request sent without authorization must give null whatever the reply.
 */
import { classifyAdminSessionResponse } from "./classify";

// A filled `error` hides `code`, so PERMISSION_DENIED gives null, while an empty `error` lets
// INVALID_TOKEN through.
test.each([
  [401, null, "logout"],
  [500, { error: "UNAUTHORIZED" }, null],
  [403, { error: " BUSINESS_SELECTION_REQUIRED " }, "select-business"],
  [403, { error: "", code: "INVALID_TOKEN" }, "logout"],
  [403, { error: "PERMISSION_DENIED", code: "INVALID_TOKEN" }, null],
  [403, { message: "ابتدا کسب‌وکار انتخاب کنید." }, "select-business"],
  [403, { message: "لطفاً مجدداً وارد شوید" }, "logout"],
  [403, [{ error: "UNAUTHORIZED" }], null],
])("a reply with status %i and body %j asks for: %s", (status, body, reaction) => {
  expect(classifyAdminSessionResponse({ status, body, sentAuthorization: true })).toBe(reaction);
  expect(classifyAdminSessionResponse({ status, body, sentAuthorization: false })).toBeNull();
});
