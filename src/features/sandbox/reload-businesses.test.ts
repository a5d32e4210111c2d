/*
 * Signs a user in to the practice copy, runs `followSandboxChange` and checks which business is
 * current afterwards.
 */
import { useBusinessStore } from "@/core/session/business-store";
import { switchToBusiness } from "@/core/session/switch-business";
import { terminalGuard } from "@/core/terminal-guard";
import { startService } from "../../../test/service";
import { followSandboxChange } from "./reload-businesses";

// Fills the guard with a function that runs the action at once.
beforeAll(() => terminalGuard.fill((action) => action()));

it.each([
  ["takes the user along", null, "yas-practice"],
  ["leaves a user in the other shop who has gone there meanwhile", "naroon", "naroon"],
])("a changed practice copy %s", async (_, gone, current) => {
  const app = startService();
  await app.signIn("owner", "yas-practice");
  if (gone) await switchToBusiness(gone);
  await followSandboxChange({ wasInside: true, liveBusinessId: "yas" });
  expect(useBusinessStore.getState().currentBusinessId).toBe(current);
  // In the second row, the explicit `switchToBusiness` accounts for the one selection, so
  // following the change must not add another.
  const selected = app.calls().filter((call) => call.endsWith("/select-business"));
  expect(selected).toHaveLength(1);
});
