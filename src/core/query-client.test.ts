/*
 * Plays a return to the foreground twice against the real query client: first with a refetch that
 * succeeds, then with one that fails and must leave the old data without an error. The listeners
 * given to `AppState` are captured and called by hand.
 */
import { QueryObserver } from "@tanstack/react-query";
import { waitFor } from "@testing-library/react";
import { AppState, type AppStateStatus } from "react-native";

test("what is old is asked for again when the user comes back to the app", async () => {
  const listeners: ((state: AppStateStatus) => void)[] = [];
  jest.spyOn(AppState, "addEventListener").mockImplementation((_, listener) => {
    listeners.push(listener as (state: AppStateStatus) => void);
    return { remove: () => {} } as ReturnType<typeof AppState.addEventListener>;
  });
  // Loaded only now, because the module subscribes to `AppState` as it loads and the spy must be
  // in place by then.
  const { queryClient } = require("./query-client") as typeof import("./query-client");
  queryClient.mount();
  const ask = jest.fn(async () => "sales of today");
  queryClient.setQueryData(["sales"], "sales of yesterday", { updatedAt: 0 });
  const screen = new QueryObserver(queryClient, { queryKey: ["sales"], queryFn: ask, refetchOnMount: false });
  const close = screen.subscribe(() => {});
  for (const state of ["background", "active"] as const) for (const tell of listeners) tell(state);
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(1));

  // The first refetch made the data fresh, so it has to be aged again.
  queryClient.setQueryData(["sales"], "sales of yesterday", { updatedAt: 0 });
  ask.mockRejectedValue(new Error("no network"));
  for (const state of ["background", "active"] as const) for (const tell of listeners) tell(state);
  // Without this wait, the next check would pass before the request had failed.
  await waitFor(() => expect(queryClient.getQueryState(["sales"])?.fetchFailureCount).toBe(1));
  expect(screen.getCurrentResult()).toMatchObject({ isError: false, data: "sales of yesterday" });
  close();
  queryClient.unmount();
});
