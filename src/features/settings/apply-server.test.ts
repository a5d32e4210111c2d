import { getStoredAuthToken, storeAuthSession } from "@/core/session/token-storage";
import { applyServer } from "./apply-server";

test("a session that has only begun never reaches the new server", async () => {
  await storeAuthSession("begun", Date.now() + 60_000);
  // Tests run as in a browser, where storing the new URL fails: the session was cleared before that.
  await expect(applyServer("https://other.test")).rejects.toThrow();
  expect(await getStoredAuthToken()).toBeNull();
});
