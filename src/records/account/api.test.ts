/*
 * Runs the account hooks against a service started for each test, and follows the shared query
 * cache as the user or the role changes. A saved name must appear and then vanish for the next
 * user, and tool details need both the setting and the super administrator role.
 */
import { act, waitFor } from "@testing-library/react";
import { queryClient } from "@/core/query-client";
import { useSettingsStore } from "@/core/settings-store";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { useAdminProfile, useCanInspectToolCalls, useUpdateCredentials } from "./api";

test("a saved user name shows at once, and the next user sees nothing of it", async () => {
  const app = startService();
  await app.signIn("owner");
  const profile = mountHook(useAdminProfile);
  await waitFor(() => expect(profile.current.data?.username).toBe("owner"));
  const update = mountHook(useUpdateCredentials);
  await act(() => update.current.mutateAsync({ username: "nargess" }));
  // The new name arrives through the refetch in the mutation's `onSuccess`; the mutation's own
  // reply is not put into the cache.
  await waitFor(() => expect(profile.current.data?.username).toBe("nargess"));
  const taken = act(() => update.current.mutateAsync({ username: "manager" }));
  await expect(taken).rejects.toThrow("این نام کاربری قبلاً ثبت شده است");

  // The slow reply leaves a moment without the cashier's profile, in which data left over from the
  // owner would be seen.
  app.service.next("/v0/auth/profile", { slow: 50 });
  await act(() => app.signIn("cashier"));
  expect(profile.current.data).toBeUndefined();
  await waitFor(() => expect(profile.current.data?.username).toBe("cashier"));
});

test("only a super administrator who asked for it may look into the assistant's tools", async () => {
  const app = startService();
  const { shop } = app.service;
  await app.signIn("owner");
  queryClient.clear();
  useSettingsStore.getState().setShowToolDetails(true);
  const inspect = mountHook(() => [useCanInspectToolCalls(), useAdminProfile().isSuccess]);
  // Waits for `isSuccess` too, because the first value is also false while the profile is loading
  // and would prove nothing.
  await waitFor(() => expect(inspect.current).toEqual([false, true]));
  // This changes the role in the service only; the hook learns of it from the refetch below.
  for (const membership of shop.memberships) membership.role = "SUPER_ADMIN";
  await act(() => queryClient.refetchQueries());
  await waitFor(() => expect(inspect.current[0]).toBe(true));
  act(() => {
    useSettingsStore.getState().setShowToolDetails(false);
  });
  expect(inspect.current[0]).toBe(false);
});
