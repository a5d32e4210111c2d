/*
 * Runs the online order hooks against a simulated service and checks what they request, show and
 * refetch. Before each test the query cache is emptied, a service is started and the owner signs
 * in. Hooks mounted in the same test see each other's changes, which is how a move made through
 * one is checked through another. The last test sets the rights directly in the access store.
 */
import { focusManager } from "@tanstack/react-query";
import { act, waitFor } from "@testing-library/react";
import { useAccessStore } from "@/core/access/access-store";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { mountHook } from "../../../../test/mount-hook";
import { startService } from "../../../../test/service";
import { useOrder } from "../order-queries";
import { useCourierSettlementAccounts, useOnlineOrder, useOnlineOrderMove, useOnlineOrders } from "./api";
import { useOnlineOrderPermissions } from "./permissions";

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  // The query client is shared by the whole module, so without this, orders cached by one test
  // could answer the queries of the next.
  queryClient.clear();
  app = startService();
  await app.signIn("owner");
});

test("an order moves on, and a step that fails asks for the order again", async () => {
  const list = mountHook(() =>
    useOnlineOrders({ statuses: ["PLACED"], payment: "NO_INSTALLMENT", search: " " }),
  );
  await waitFor(() => expect(list.current.total).toBe(2));
  // The search of a single space leaves no `search` parameter in the address. Only the newest call
  // is compared, so earlier requests do not matter.
  expect(app.calls().at(-1)).toBe(
    "GET /v0/online-orders?limit=30&offset=0&status=PLACED&payment=NO_INSTALLMENT",
  );
  const { id } = list.current.orders[0];
  const order = mountHook(() => useOnlineOrder(id));
  await waitFor(() => expect(order.current.data?.actions.accept).toBe(true));
  const move = mountHook(useOnlineOrderMove);
  const accept = { id, move: "accept", invoiceId: "i" } as const;
  // The reply gets lost after the service has done the work: the mutation rejects, yet the order
  // turns out to be accepted below.
  app.service.next(`/v0/online-orders/${id}/accept`, { method: "POST", lost: true });
  await act(() => expect(move.current.mutateAsync(accept)).rejects.toThrow());
  // The failed call brought no new status, so "ACCEPTED" can only come from asking for the order
  // again.
  await waitFor(() => expect(order.current.data?.status).toBe("ACCEPTED"));
  await act(() => move.current.mutateAsync({ ...accept, move: "pickUp" }));
  await waitFor(() => expect(order.current.data?.fulfilment).toBe("PICKED_UP"));
  // Two placed orders matched at first. The one that moved on no longer has the status PLACED, so
  // one is left.
  await waitFor(() => expect(list.current.total).toBe(1));
});

test("open orders and the list of online orders are refetched when the user returns to the app", async () => {
  const list = mountHook(() => useOnlineOrders({}));
  await waitFor(() => expect(list.current.orders).not.toHaveLength(0));
  const { id } = list.current.orders[0];
  const online = mountHook(() => useOnlineOrder(id));
  const order = mountHook(() => useOrder(1));
  // Both orders must have loaded before the calls are counted, or their first requests could pass
  // for refetches.
  await waitFor(() => expect([online.current.isSuccess, order.current.isSuccess]).toEqual([true, true]));
  const before = app.calls().length;
  // Focus is lost and then regained, which imitates leaving the app and coming back.
  for (const isFocused of [false, true]) act(() => focusManager.setFocused(isFocused));
  // The refetches may start in any order, hence the sorting. "/" sorts before "?", so the single
  // order precedes the list. A fourth request in the slice would break the equality.
  await waitFor(() =>
    expect(app.calls().slice(before).sort()).toEqual([
      `GET /v0/online-orders/${id}`,
      "GET /v0/online-orders?limit=30&offset=0",
      "GET /v0/orders/1",
    ]),
  );
});

test("couriers hand over to a till or a bank", async () => {
  const accounts = mountHook(() => useCourierSettlementAccounts(true));
  await waitFor(() => expect(accounts.current.data?.couriers).toHaveLength(1));
  // A set ignores order and repeats: several tills would pass, but a missing or additional type
  // would fail.
  expect(new Set(accounts.current.data?.targets.map(({ type }) => type))).toEqual(
    new Set(["CASHBOX", "BANK"]),
  );
});

// Hand-over needs two treasury rights. The last row grants only `treasury.view`, so it stays
// refused although the user may process orders.
test.each([
  ["loading", null, "loading", [false, false]],
  ["unknown", null, "error", [true, true]],
  ["known", ["orders.process", "treasury.view"], "ready", [true, false]],
] as const)("rights that are %s", (_, permissions, status, expected) => {
  const businessId = useBusinessStore.getState().currentBusinessId;
  // The rows are read-only because of `as const`, so the rights are copied into a new array;
  // `null` is passed on as it is.
  useAccessStore.setState({ businessId, permissions: permissions && [...permissions], status });
  const { process, courierHandOver } = mountHook(useOnlineOrderPermissions).current;
  expect([process, courierHandOver]).toEqual(expected);
});
