/*
 * Checks that a named view wins over the one implied by filters, and that unknown values are
 * dropped.
 */
import { readInventorySection } from "./inventory-section";

test.each<[object, string, object?]>([
  [{}, "stock"],
  [{ documentStatus: "DRAFT" }, "legacy", { status: "DRAFT" }],
  [{ documentType: "GOODS_RECEIPT", documentView: "stock" }, "stock", { type: "GOODS_RECEIPT" }],
  [{ documentType: "toString", documentStatus: "draft", documentView: "new" }, "stock"],
])("a link with %j opens the %s documents", (params, view, filters = {}) => {
  // `toEqual` ignores undefined properties, so cases can omit absent filters.
  expect(readInventorySection(params)).toEqual({ view, ...filters });
});
