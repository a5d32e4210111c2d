import { getStoredAuthToken, storeAuthSession } from "@/core/session/token-storage";
import { applyServer } from "./apply-server";

test("a session that has only begun never reaches the new server", async () => {
  await storeAuthSession("begun", Date.now() + 60_000);
  // There is no file to write the address to here: what is gone by then went before it.
  await expect(applyServer("https://other.test")).rejects.toThrow();
  expect(await getStoredAuthToken()).toBeNull();
});
