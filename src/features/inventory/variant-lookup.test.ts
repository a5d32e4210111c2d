/*
 * Tests the variant lookup against a local service, started afresh with a signed-in owner before
 * each test, and takes the expected values from that service's own catalogue.
 */
import { waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { catalogOf } from "../../../local-service/catalog/records";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { findVariantsByCode, useVariantAttributes, variantWithCode } from "./variant-lookup";

let app: ReturnType<typeof startService>;
beforeEach(async () => {
  // The client is shared by the whole module, so results cached by one test could otherwise answer
  // the next one without a request.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});
const sold = () => catalogOf(app.service.at("naroon")).products.flatMap(({ variants }) => variants);

test("all lines of a long order get their size and colour from one request", async () => {
  const lines = sold().slice(0, 40);
  lines[0].sku = "10,20";
  // The leading null stands for a line without a variant, which adds no code. Up to 40 codes give
  // a limit of max(50, 48) = 50.
  const attributes = mountHook(() => useVariantAttributes([null, ...lines]));
  const last = lines.findLast((line) => line.attributes.length > 0);
  await waitFor(() => expect(attributes.current[last?.id ?? 0]).toBe(last?.attributes[0].value));
  expect(app.calls().filter((call) => call.includes("mode=exact"))).toHaveLength(1);
});

test("a label that the shop has printed itself is known beside the maker's code", async () => {
  const [{ id, systemBarcode }] = sold();
  const hits = await findVariantsByCode([systemBarcode], 1);
  expect(variantWithCode(hits, [systemBarcode])?.id).toBe(id);
  // The service splits this code at the comma, so a hit may be the product with the code "4100" or "250".
  expect(variantWithCode(hits, ["4100,250"])).toBeUndefined();
});
