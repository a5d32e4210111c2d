/*
 * Checks a request function bound to one business against a stubbed `fetch`, which notes the path
 * of each call in `sent`. The cases cover a path that is refused before anything goes out, a reply
 * that fails by its envelope, status or schema, and a reply that arrives after the current
 * business has changed. The last test follows the clock that replies to writes set.
 */
import { z } from "zod";
import { useBusinessStore } from "@/core/session/business-store";
import { createTerminalRequest } from "./request";
import { serviceTime } from "./service-time";

const record = z.object({ id: z.string() });
const request = createTerminalRequest("shop-1");
let sent: string[] = [];

/**
 * Empties `sent` too, so a test counts only the requests made since its latest call.
 */
function answer(body: unknown, status = 200, headers = {}) {
  sent = [];
  globalThis.fetch = async (input) => {
    sent.push(new URL(String(input), "http://service.test").pathname);
    return Response.json(body, { status, headers });
  };
}
beforeEach(() => useBusinessStore.setState({ currentBusinessId: "shop-1" }));

test.each([
  "/orders/5",
  "/terminal-payment-attempts/../orders/5",
  "/terminal-payment-attempts/./5",
  "/terminal-payment-attempts/%2e%2e/orders",
  "/terminal-checkouts/a b",
])("%s is no terminal's path and is not sent", async (path) => {
  // The stub would answer with success, so the rejection can only come from the path check.
  answer({ success: true, payload: { id: "1" } });
  await expect(request(path, record)).rejects.toThrow("BANK_TERMINAL_INVALID_API_PATH");
  expect(sent).toEqual([]);
});

test.each<[string, unknown, number, string]>([
  ["success without a payload", { success: true }, 200, "BANK_TERMINAL_INVALID_API_RESPONSE"],
  ["another record", { success: true, payload: { id: 5 } }, 200, "BANK_TERMINAL_INVALID_API_RESPONSE"],
  ["no record", { success: true, payload: null }, 200, "BANK_TERMINAL_INVALID_API_RESPONSE"],
  ["a refusal", { success: false, message: "پایانه مشغول است" }, 200, "پایانه مشغول است"],
  ["a refusal by status", { success: true, payload: { id: "1" } }, 409, "BANK_TERMINAL_REQUEST_FAILED"],
])("a reply with %s is a failure", async (_, body, status, message) => {
  answer(body, status);
  // The dots in the query do no harm, because only the part before "?" is split into segments.
  await expect(request("/terminal-checkouts/1?a=..", record)).rejects.toThrow(message);
});

test("a reply that comes after a change of business is dropped", async () => {
  answer({ success: true, payload: { id: "1" } });
  const reading = request("/terminal-checkouts/1", record);
  // The request passed its first business check when it was called, so the check after the reply
  // has to catch this change.
  useBusinessStore.setState({ currentBusinessId: "shop-2" });
  await expect(reading).rejects.toThrow("BANK_TERMINAL_BUSINESS_CHANGED");
  await expect(request("/terminal-checkouts/1", record)).rejects.toThrow("BANK_TERMINAL_BUSINESS_CHANGED");
  expect(sent).toHaveLength(1);
});

test("results bear the service's time, as its last answer to a write told it", async () => {
  const payload = { id: "1" };
  const hear = (date: string, success: boolean, body?: object) => {
    answer({ success, payload }, 200, { Date: date });
    return request("/terminal-checkouts/1", record, body).catch(() => {});
  };
  // The body `{}` makes this a POST. The next reply belongs to a GET and the last one reports a
  // failure, so neither may move the clock to the 4th or the 3rd.
  await hear("Mon, 05 Oct 2026 09:00:00 GMT", true, {});
  await hear("Sun, 04 Oct 2026 09:00:00 GMT", true);
  await hear("Sat, 03 Oct 2026 09:00:00 GMT", false, {});
  expect(serviceTime()).toMatch(/^2026-10-05T09:00/);
});
