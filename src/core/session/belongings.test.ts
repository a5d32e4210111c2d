/*
 * Checks that stored data stays with its owner when the user or the business changes. Each case
 * looks twice: at the living store right after the change, and at a new store that finds the old
 * record in storage. The last test covers the overlay store and the query cache, which must be
 * empty before the sign-out has finished.
 */
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { startService } from "../../../test/service";
import { useUiOverlayStore } from "../navigation/ui-overlay-store";
import { queryClient } from "../query-client";
import { whenRestored } from "../storage";
import { logoutFromAuthStore } from "./auth-store";
import { clearOnSwitch, type Owner, ownedStorage } from "./belongings";
import { useBusinessStore } from "./business-store";

let app: ReturnType<typeof startService>;

beforeEach(async () => {
  app = startService();
  await app.signIn("owner", "naroon");
});

/**
 * Each call creates a new store under the same name, as a fresh start of the app would, and waits
 * until it has read its record.
 */
async function openStore(owner: Owner) {
  const nothing: { notes: string[] } = { notes: [] };
  const store = create(persist(() => nothing, { name: "notes", storage: ownedStorage(owner) }));
  clearOnSwitch(owner, () => store.setState(nothing));
  await whenRestored(store);
  return store;
}

const changeBusiness = async () => {
  useBusinessStore.setState({ currentBusinessId: "yas" });
};
const anotherUser = () => app.signIn("manager", "naroon");

// The last column is what must be left. A business's notes survive only a restart, while a user's
// notes also survive a change of business.
it.each<[Owner, string, () => Promise<unknown>, string[]]>([
  ["business", "a restart", () => app.signIn("owner", "naroon"), ["a"]],
  ["business", "a change of the business", changeBusiness, []],
  ["business", "another user in the same shop", anotherUser, []],
  ["business", "a sign-out", logoutFromAuthStore, []],
  ["user", "a change of the business", changeBusiness, ["a"]],
  ["user", "another user in the same shop", anotherUser, []],
  ["user", "a sign-out", logoutFromAuthStore, []],
])("after what belongs to a %s comes %s", async (owner, _, change, left) => {
  // Removes the record of the case before, which the new store could otherwise restore.
  localStorage.removeItem("notes");
  const store = await openStore(owner);
  store.setState({ notes: ["a"] });
  // Copied before the change, because clearing the store overwrites the record.
  const record = localStorage.getItem("notes") ?? "";
  await change();
  expect(store.getState().notes).toEqual(left);
  // Simulates a store whose module was not loaded yet at the change, so that its stored record was not cleared: the
  // store must ignore the record if it belongs to another owner.
  localStorage.setItem("notes", record);
  expect((await openStore(owner)).getState().notes).toEqual(left);
});

it("nothing is drawn for the next user with what the last one has seen", async () => {
  useUiOverlayStore.getState().setSettingsEditor("identity");
  queryClient.setQueryData(["orders"], [1]);
  const held = () => [useUiOverlayStore.getState().settingsEditor, queryClient.getQueryData(["orders"])];
  expect(held()).toEqual(["identity", [1]]);
  const leaving = logoutFromAuthStore();
  // Checked without awaiting the sign-out, so it fails if the clearing moves behind an
  // asynchronous step.
  expect(held()).toEqual([null, undefined]);
  await leaving;
});
