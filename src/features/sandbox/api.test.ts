/*
 * Checks that a creation whose reply is lost still shows up: the mutation's error is swallowed
 * here, its error handler refetches the status, and the status query must then change from no
 * sandbox to one with a slug.
 */
import { act, waitFor } from "@testing-library/react";
import { mountHook } from "../../../test/mount-hook";
import { startService } from "../../../test/service";
import { useCreateSandbox, useSandboxStatus } from "./api";

it("shows a practice copy whose creation was answered by silence", async () => {
  const app = startService();
  await app.signIn("owner");
  const hook = mountHook(() => ({ status: useSandboxStatus(), create: useCreateSandbox() }));
  await waitFor(() => expect(hook.current.status.data?.sandbox).toBeNull());
  app.service.next("/v0/sandbox", { lost: true });
  await act(() => hook.current.create.mutateAsync({ type: "copy" }).catch(() => {}));
  await waitFor(() => expect(hook.current.status.data?.sandbox).toMatchObject({ slug: expect.any(String) }));
});
