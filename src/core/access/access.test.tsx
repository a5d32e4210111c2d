/*
 * Checks what a user may open, from the route rules up to the running sync. The role tests put
 * permissions straight into the stores; the others sign in to a test service and let `refresh`
 * fetch them. Replies queued with `service.next` stand for lost, refused or slow requests.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react";
import type { ReactNode } from "react";
import { getStandardRolePermissions, type StandardRoleKey } from "@/domain/access/roles";
import { mountHook } from "../../../test/mount-hook";
import { readHook } from "../../../test/read-hook";
import { startService } from "../../../test/service";
import { useBusinessStore } from "../session/business-store";
import { useAccessStore } from "./access-store";
import { useAccessSync } from "./access-sync";
import { canOpenHref, holdsAnyPermission, usePermissions, useRouteAccess } from "./permission-checks";
import { requestAccessRefresh } from "./refresh-signal";
import { resolveRouteAccess } from "./route-access";

const ME = "/v0/admin/me";
/**
 * Call it again for each look: the store replaces its state object on a change, so a kept result
 * would be stale.
 */
const access = useAccessStore.getState;
let app: ReturnType<typeof startService>;

beforeEach(() => {
  app = startService();
  // The store lives as long as the module, so one test's permissions would otherwise reach the
  // next.
  access().clear();
});
afterEach(() => jest.useRealTimers());

/**
 * Both stores must name the same business, because the checks ignore permissions held for another
 * one.
 */
const holdRole = (role: StandardRoleKey) => {
  useBusinessStore.setState({ currentBusinessId: "naroon" });
  const permissions = [...getStandardRolePermissions(role)] as ReturnType<typeof access>["permissions"];
  useAccessStore.setState({ businessId: "naroon", permissions, status: "ready" });
};

describe("a role", () => {
  // Each row lists a role, paths it may open and paths it may not. Some have no rule of their own:
  // "/product-enrichments/5" falls back to its parent "product-enrichments".
  it.each<[StandardRoleKey, string[], string[]]>([
    [
      "cashier",
      [
        "/order",
        "/orders?tab=other",
        "/orders/12",
        "/orders/online/7#x",
        "/customer",
        "/account",
        "/chat/document/order/3",
      ],
      [
        "/finance",
        "/chat",
        "/chat/9",
        "/product",
        "/studio/run/4",
        "/bank-terminals/edit",
        "/orders/12/return",
      ],
    ],
    [
      "warehouse",
      [
        "/product",
        "/inventory/low-stock",
        "/inventory-document",
        "/finance/record-purchase",
        "/(tabs)/manage",
      ],
      ["/orders/[orderId]", "/finance/accounts", "/settings/payment-methods", "/branch/2"],
    ],
    [
      "marketing",
      ["/chat", "/studio/batch/3", "/product-enrichments/5", "/capture/publish", "/gallery"],
      ["/product", "/inventory/reorder", "/conversations/8", "/finance/reports/aging"],
    ],
    [
      "accountant",
      ["/finance", "/finance/gl/5", "/finance/reports/vat"],
      ["/order", "/invoice", "/category/1"],
    ],
  ])("%s reaches its own screens and no others", (role, open, closed) => {
    holdRole(role);
    // Comparing the filtered list with an empty one makes a failure print the offending paths.
    expect(open.filter((href) => !canOpenHref(href))).toEqual([]);
    expect(closed.filter(canOpenHref)).toEqual([]);
  });

  it("finds a route under every form of its name", () => {
    // Rules that are lists are counted by identity, so 1 means the names led to the same array.
    // Names that all resolve to undefined would also give 1.
    const same = (...names: string[]) => new Set(names.map(resolveRouteAccess)).size;
    expect(same("finance/reports", "finance/reports/index")).toBe(1);
    expect(same("orders/online", "orders/online/index")).toBe(1);
    expect(same("finance", "finance/index")).toBe(1);
    expect(same("orders/[id]", "orders/[orderId]/index")).toBe(1);
    expect(resolveRouteAccess("orders/[id]")).toEqual(["orders.view"]);
  });
});

describe("the user's rights", () => {
  // Asks the hooks and the plain function together, since both must reach the same verdict.
  const look = () => {
    const { ready, unknown, can } = readHook(usePermissions);
    const { canOpen } = readHook(useRouteAccess);
    return {
      ready,
      unknown,
      can: can("orders.view"),
      canOpen: canOpen("(tabs)/orders"),
      holdsAny: holdsAnyPermission(["orders.view"]),
    };
  };
  const open = { can: true, canOpen: true, holdsAny: true };
  const closed = { can: false, canOpen: false, holdsAny: false };

  it("are closed while loading, decide once held, and survive a failed refresh", async () => {
    await app.signIn("cashier");
    // Not awaited yet: `refresh` sets "loading" before its first await, so the next line sees that
    // state.
    const loading = access().refresh("naroon");
    expect(look()).toEqual({ ready: false, unknown: false, ...closed });
    await loading;
    expect(look()).toEqual({ ready: true, unknown: false, ...open });
    app.service.next(ME, { lost: true });
    await access().refresh("naroon");
    // The status is now "error", but the earlier permissions are still held, so `unknown` stays
    // false.
    expect(look()).toEqual({ ready: true, unknown: false, ...open });
  });

  it("are left to the server when they cannot be fetched", async () => {
    await app.signIn("cashier");
    app.service.next(ME, { refuse: { status: 500 } });
    await access().refresh("naroon");
    // With nothing held, `can` still denies, while routes open and the server decides.
    expect(look()).toEqual({ ready: false, unknown: true, can: false, canOpen: true, holdsAny: true });
  });

  it("of one business say nothing about the next", async () => {
    await app.signIn("owner");
    app.service.next(ME, { slow: 20 });
    const late = access().refresh("naroon");
    useBusinessStore.setState({ currentBusinessId: "yas" });
    app.service.next(ME, { refuse: "نه" });
    await access().refresh("yas");
    // The slow reply for "naroon" finishes after the switch. `refresh` must drop it because the
    // store now names "yas"; otherwise the owner's permissions would appear under the wrong
    // business.
    await late;
    expect(access()).toMatchObject({ businessId: "yas", permissions: null, status: "error" });
  });
});

it("a start without a connection goes by the rights that were kept", async () => {
  await app.signIn("cashier");
  await access().refresh("naroon");
  useBusinessStore.setState({ currentBusinessId: null });
  await app.storeSession("cashier");
  app.service.next(ME, { lost: true });
  // Not awaited, so the hook mounts before the business is restored. Clearing at that moment would
  // erase the kept permissions.
  const restoring = useBusinessStore.persist.rehydrate();
  mountHook(useAccessSync);
  await act(() => restoring);
  await waitFor(() => expect(access().status).toBe("error"));
  expect(canOpenHref("/orders")).toBe(true);
  // This is the telling check: had the permissions been lost, the failed load would open
  // "/finance" as well.
  expect(canOpenHref("/finance")).toBe(false);
});

describe("while the app runs", () => {
  const queryClient = new QueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );

  it("rights are fetched again on request, at most every half minute, and then the data too", async () => {
    await app.signIn("cashier");
    const invalidate = jest.spyOn(queryClient, "invalidateQueries");
    // The clock is faked but timeouts and intervals stay real, so `waitFor` can still poll.
    jest.useFakeTimers({ doNotFake: ["queueMicrotask", "setTimeout", "setInterval"] });
    const { unmount } = renderHook(useAccessSync, { wrapper });
    await waitFor(() => expect(access().status).toBe("ready"));
    const refusedAfter = async (ms: number) => {
      jest.setSystemTime(Date.now() + ms);
      await act(async () => requestAccessRefresh());
    };
    // The clock stands at 10 s here, then at 31 s and 32 s. Only the request at 31 s passes the
    // half-minute limit, which gives two calls in total.
    await refusedAfter(10_000);
    expect(app.calls()).toHaveLength(1);

    const membership = app.service.shop.memberships.find((one) => one.personId === 3);
    if (membership) membership.revokedPermissions = ["customers.edit"];
    await refusedAfter(21_000);
    await refusedAfter(1000);
    expect(app.calls()).toHaveLength(2);
    await waitFor(() => expect(access().permissions).not.toContain("customers.edit"));
    // The first set of permissions is merely remembered; the changed set causes the single
    // invalidation.
    await waitFor(() => expect(invalidate).toHaveBeenCalledTimes(1));
    unmount();
  });
});
