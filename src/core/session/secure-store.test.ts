/**
 * Runs token storage against an in-memory keychain to check how a phone keeps its session. The map
 * `held` outlives the isolated modules that `start` loads, so a second `start` acts like an app
 * restart that finds only what the keychain kept. The later cases make the keychain missing or
 * failing and expect the token to stay in memory alone.
 */
const mockKeychain = {
  held: new Map<string, string>(),
  isAvailableAsync: jest.fn(async () => true),
  getItemAsync: async (key: string) => mockKeychain.held.get(key) ?? null,
  setItemAsync: jest.fn(async (key: string, value: string) => void mockKeychain.held.set(key, value)),
  deleteItemAsync: async (key: string) => void mockKeychain.held.delete(key),
  WHEN_UNLOCKED_THIS_DEVICE_ONLY: 6,
};
jest.mock("expo-secure-store", () => mockKeychain);
// The phone's version of the module, not `secure-store.web.ts`.
jest.mock("./secure-store", () => jest.requireActual("./secure-store.ts"));

const start = () => {
  let storage: typeof import("./token-storage") | undefined;
  jest.isolateModules(() => {
    storage = require("./token-storage");
  });
  return storage as typeof import("./token-storage");
};

test("a phone's keychain keeps the session, and gives it to no other phone", async () => {
  await start().storeAuthSession("token-a", 99);
  expect(await start().getStoredAuthToken()).toBe("token-a");
  expect(mockKeychain.setItemAsync).toHaveBeenCalledWith("userToken", "token-a", { keychainAccessible: 6 });
});

test.each([
  ["has no keychain", async () => false],
  ["cannot open its keychain", () => Promise.reject(new Error("keychain"))],
])("a phone that %s goes on in memory", async (_, isAvailable) => {
  // The first test left its token in the map, which would spoil the size check below.
  mockKeychain.held.clear();
  mockKeychain.isAvailableAsync.mockImplementation(isAvailable);
  const storage = start();
  await storage.storeAuthSession("token-a", 99);
  expect(await storage.getStoredAuthToken()).toBe("token-a");
  expect([mockKeychain.held.size, localStorage.length]).toEqual([0, 0]);
});
