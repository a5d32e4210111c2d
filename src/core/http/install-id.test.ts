// Loads the module twice with fresh state, so the second id has to come from storage.
test("a restarted app is the same installation", async () => {
  const start = () => {
    let id: Promise<string | null> = Promise.resolve(null);
    jest.isolateModules(() => {
      id = require("./install-id").getInstallId();
    });
    return id;
  };
  const id = await start();
  expect(id).toMatch(/^[0-9a-f]{32}$/);
  expect(await start()).toBe(id);
});
