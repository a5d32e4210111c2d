import { act, waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { NetworkRequestError } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useCourierSettlementAccounts, useOnlineOrder, useOnlineOrderMove, useOnlineOrders } from "./api";
import { type OnlineOrderError, unwrap } from "./online-order-error";
import { useOnlineOrderPermissions } from "./permissions";

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

const answer = (data: unknown): ApiResult<unknown> => ({ data, error: null, status: 200 });
const failure = (status: number, value: unknown): ApiResult<unknown> => ({
  data: null,
  error: { status, value },
  status,
});

test.each([
  ["no English", answer({ success: false, message: "Not now", error: "STATE" }), "ناموفق بود", "STATE"],
  ["no record", answer("<html>"), "ناموفق بود", null],
  ["a missing right", failure(403, { message: "Forbidden" }), "برای این کار دسترسی ندارید.", "FORBIDDEN"],
  [
    "a missing business",
    failure(403, { message: "کسب‌وکار را انتخاب کنید", error: "BUSINESS_SELECTION_REQUIRED" }),
    "کسب‌وکار را انتخاب کنید",
    "BUSINESS_SELECTION_REQUIRED",
  ],
  [
    "no connection",
    failure(503, new NetworkRequestError("offline")),
    expect.stringContaining("اینترنت"),
    null,
  ],
])("a failure with %s", (_, result, message, code) => {
  let error: OnlineOrderError | undefined;
  try {
    unwrap(result, "ناموفق بود");
  } catch (thrown) {
    error = thrown as OnlineOrderError;
  }
  expect(error).toMatchObject({ code });
  expect(error?.message).toEqual(message);
});

test("an order moves on, and a step that fails asks for the order again", async () => {
  const list = mountHook(() =>
    useOnlineOrders({ statuses: ["PLACED"], payment: "NO_INSTALLMENT", search: " " }),
  );
  await waitFor(() => expect(list.current.total).toBe(2));
  expect(app.calls().at(-1)).toBe(
    "GET /v0/online-orders?limit=30&offset=0&status=PLACED&payment=NO_INSTALLMENT",
  );
  const { id } = list.current.orders[0];
  const order = mountHook(() => useOnlineOrder(id));
  await waitFor(() => expect(order.current.data?.actions.accept).toBe(true));
  const move = mountHook(useOnlineOrderMove);
  const accept = { id, move: "accept", invoiceId: "i" } as const;
  app.service.next(`/v0/online-orders/${id}/accept`, { method: "POST", lost: true });
  await act(() => expect(move.current.mutateAsync(accept)).rejects.toThrow());
  await waitFor(() => expect(order.current.data?.status).toBe("ACCEPTED"));
  await act(() => move.current.mutateAsync({ ...accept, move: "pickUp" }));
  await waitFor(() => expect(order.current.data?.fulfilment).toBe("PICKED_UP"));
  await waitFor(() => expect(list.current.total).toBe(1));
});

test("couriers hand over to a till or a bank", async () => {
  const accounts = mountHook(() => useCourierSettlementAccounts(true));
  await waitFor(() => expect(accounts.current.data?.couriers).toHaveLength(1));
  expect(new Set(accounts.current.data?.targets.map(({ type }) => type))).toEqual(
    new Set(["CASHBOX", "BANK"]),
  );
});

test.each([
  ["loading", null, "loading", [false, false]],
  ["unknown", null, "error", [true, true]],
  ["known", ["orders.process", "treasury.view"], "ready", [true, false]],
] as const)("rights that are %s", (_, permissions, status, expected) => {
  const businessId = useBusinessStore.getState().currentBusinessId;
  useAccessStore.setState({ businessId, permissions: permissions && [...permissions], status });
  const { process, courierHandOver } = mountHook(useOnlineOrderPermissions).current;
  expect([process, courierHandOver]).toEqual(expected);
});
