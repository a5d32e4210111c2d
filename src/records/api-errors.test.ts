/*
 * Gives the same failures to three parsers of the same name and compares their sentences side by
 * side, because they read different members. The columns after the failure belong to the general,
 * the branch and the product parser, in this order.
 */
import { NETWORK_ERROR_MESSAGE, NetworkRequestError } from "@/core/errors";
import { parseApiError } from "./api-error";
import { parseApiError as parseBranchError } from "./branches/api-error";
import { parseApiError as parseProductError } from "./products/api-error";

const reply = (value: unknown) => ({ status: 400, value });
/**
 * `deep(2)` is `{ data: { data: "ته چاه" } }`. The product parser is expected to find the text
 * five levels down, but to fall back to JSON at seven.
 */
const deep = (levels: number): unknown => (levels === 0 ? "ته چاه" : { data: deep(levels - 1) });
const UNKNOWN = "خطای نامشخص";

test.each([
  [reply({ message: "نام تکراری است" }), "نام تکراری است", "نام تکراری است", "نام تکراری است"],
  [reply({ error: "کد تکراری" }), "کد تکراری", UNKNOWN, "کد تکراری"],
  [
    reply(new NetworkRequestError("offline")),
    NETWORK_ERROR_MESSAGE,
    NETWORK_ERROR_MESSAGE,
    NETWORK_ERROR_MESSAGE,
  ],
  [{ errors: [{ detail: " کوتاه است " }] }, '{"errors":[{"detail":" کوتاه است "}]}', UNKNOWN, "کوتاه است"],
  [deep(5), JSON.stringify(deep(5)), UNKNOWN, "ته چاه"],
  [deep(7), JSON.stringify(deep(7)), UNKNOWN, JSON.stringify(deep(7))],
  [{}, UNKNOWN, UNKNOWN, UNKNOWN],
])("the failure %j reads", (failure, ofRecords, ofBranches, ofProducts) => {
  expect(parseApiError(failure)).toBe(ofRecords);
  expect(parseBranchError(failure)).toBe(ofBranches);
  expect(parseProductError(failure)).toBe(ofProducts);
});
