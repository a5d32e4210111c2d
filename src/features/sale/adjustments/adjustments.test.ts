/*
 * Checks which ready-made types are suggested, where the limits of a valid value lie, and that a
 * created type is in the cached list once its mutation resolves.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { adjustmentProblem, suggestedTypes } from "./adjustment-rows";
import {
  saleAdjustmentTypeKeys,
  useCreateSaleAdjustmentType,
  useEnsureStandardSaleAdjustmentType,
  useSaleAdjustmentTypes,
} from "./api";

// The third shop has no code to compare, so its type is recognised by name alone: `searchKey` must
// treat the Arabic yeh and kaf like the Persian letters.
test.each([
  ["none of them yet", [], ["COURIER", "PACKAGING", "SERVICE"]],
  ["one by its code, renamed", [{ code: "COURIER", name: "ارسال" }], ["PACKAGING", "SERVICE"]],
  ["one by its name, typed on an Arabic keyboard", [{ name: "هزينه پيك" }], ["PACKAGING", "SERVICE"]],
])("a shop that has %s is offered the others", (_, types, expected) => {
  expect(suggestedTypes(types).map(({ key }) => key)).toEqual(expected);
});

// The upper limit is inclusive, so 100 passes and 100.01 does not. It applies to percentages only,
// as the fixed 25,000 shows.
test.each([
  ["PERCENT", 0, "درصد را وارد کنید"],
  ["PERCENT", 100, null],
  ["PERCENT", 100.01, "درصد بیش از ۱۰۰ نمی‌شود"],
  ["FIXED", 0, "مبلغ را وارد کنید"],
  ["FIXED", 25_000, null],
] as const)("%s %d: %s", (mode, value, problem) => {
  expect(adjustmentProblem({ mode, value })).toBe(problem);
});

test("a new type stands in the list by the time that it can be used", async () => {
  // The query client is shared at module level, so lists cached earlier would otherwise be read
  // here.
  queryClient.clear();
  const app = startService();
  await app.signIn("owner");
  const list = mountHook(useSaleAdjustmentTypes);
  const known = () => queryClient.getQueryData(saleAdjustmentTypeKeys.list("naroon"));
  const ensure = mountHook(useEnsureStandardSaleAdjustmentType);
  const create = mountHook(useCreateSaleAdjustmentType);
  // Waits for the first fetch, so that the later additions are measured against a loaded list.
  await waitFor(() => expect(list.current.data).toHaveLength(1));

  const packaging = await act(() => ensure.current.mutateAsync("PACKAGING"));
  expect(known()).toContainEqual(packaging);

  const input = { name: "پورسانت", direction: "DEDUCTION", mode: "PERCENT" } as const;
  app.service.next("/v0/accounting/invoice-adjustment-types", { method: "POST", refuse: "نام تکراری است" });
  // Turns the rejection into a value that can be inspected. The same hook then sends the same
  // input again, which shows that a refusal does not block a second attempt.
  const refusal = await act(() => create.current.mutateAsync(input).catch((error: Error) => error));
  expect(refusal).toMatchObject({ message: "نام تکراری است" });
  const commission = await act(() => create.current.mutateAsync(input));
  expect(commission).toMatchObject(input);
  expect(known()).toContainEqual(commission);
});
