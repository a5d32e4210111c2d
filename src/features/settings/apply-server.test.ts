import { getStoredAuthToken, storeAuthSession } from "@/core/session/token-storage";
import { applyServer } from "./apply-server";

test("a session that has only begun never reaches the new server", async () => {
  await storeAuthSession("begun", Date.now() + 60_000);
  // Storing the new URL fails, since tests run as in a browser. By then, the session must already be cleared.
  await expect(applyServer("https://other.test")).rejects.toThrow();
  expect(await getStoredAuthToken()).toBeNull();
});
