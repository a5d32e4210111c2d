/** Loads a new copy of the module, as a start of the app does: the module remembers whether the keychain works. */
const start = () => {
  // `jest.isolateModules` runs its callback at once, so `storage` is set before the return. The
  // new copy has its own `opening`, `failedStore` and `memory`; what it finds of an earlier copy's
  // session can only come from the two browser storages.
  let storage: typeof import("./token-storage") | undefined;
  jest.isolateModules(() => {
    storage = require("./token-storage");
  });
  return storage as typeof import("./token-storage");
};

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});
afterEach(() => jest.restoreAllMocks());

/** Makes the keychain fail. In these tests it is the tab's session storage, as in a browser. */
const failKeychain = (operation: "getItem" | "setItem") => {
  // Taken before the spy replaces it, or the call below would end up in the mock again.
  const original = Storage.prototype[operation] as (...args: string[]) => string | null;
  jest.spyOn(Storage.prototype, operation).mockImplementation(function (this: Storage, ...args: string[]) {
    // Both storages share `Storage.prototype`, so the spy sees the calls of both. Only the
    // keychain may fail; `localStorage`, which stands behind AsyncStorage here, must go on
    // working.
    if (this === sessionStorage) throw new Error("keychain");
    return original.apply(this, args) as never;
  });
};

it("keeps a session over a restart, and nowhere else", async () => {
  await start().storeAuthSession("token-a", 1234.5);
  const next = start();
  expect(await next.getStoredAuthToken()).toBe("token-a");
  // The time is stored as the text "1234.5", and `Number.parseInt` drops the fraction when it is
  // read.
  expect(await next.getStoredTokenExpiresAt()).toBe(1234);
  expect(localStorage).toHaveLength(0);
  await next.clearAuthSession();
  expect(await start().getStoredAuthToken()).toBeNull();
});

it("moves the session of an earlier version into the keychain", async () => {
  localStorage.setItem("userToken", "old");
  expect(await start().getStoredAuthToken()).toBe("old");
  expect(localStorage.getItem("userToken")).toBeNull();
  expect(await start().getStoredAuthToken()).toBe("old");
});

it("goes on in memory when the keychain refuses to store", async () => {
  failKeychain("setItem");
  const storage = start();
  await storage.storeAuthSession("token-a", 99);
  expect(await storage.getStoredAuthToken()).toBe("token-a");
  expect(localStorage).toHaveLength(0);
  // The token was only in the first copy's `memory`, so a restart signs the user out.
  expect(await start().getStoredAuthToken()).toBeNull();
});

it("keeps the session when the keychain fails one read", async () => {
  await start().storeAuthSession("token-a", 99);
  const storage = start();
  // Only one call throws. The second `getItemAsync` in `readWithMigration` reaches the real
  // storage, so the keychain is not given up.
  jest.spyOn(Storage.prototype, "getItem").mockImplementationOnce(() => {
    throw new Error("keychain");
  });
  expect(await storage.getStoredAuthToken()).toBe("token-a");
});

it("does not bring an earlier user's token back after failed reads", async () => {
  await start().storeAuthSession("token-of-a", 99);
  const storage = start();
  failKeychain("getItem");
  expect(await storage.getStoredAuthToken()).toBeNull();
  // Reads work again, so the last check would find "token-of-a" if it were still in the keychain.
  // This copy has already given the keychain up: it keeps the new token in memory and deletes the
  // old one through `failedStore`.
  jest.restoreAllMocks();
  await storage.storeAuthSession("token-of-b", 99);
  expect(await storage.getStoredAuthToken()).toBe("token-of-b");
  expect(await start().getStoredAuthToken()).toBeNull();
});
