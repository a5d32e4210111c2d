import { TestPhone } from "../../../test/terminal-phone";
import {
  bindBankTerminalExecutor,
  getOrCreateBankTerminalCredential,
  readBankTerminalCredential,
} from "./credential";
import { startTerminalRun } from "./terminal-run";

const place = "app.parmel.bank-terminal-executor.v1/bank-terminal.shop-1";
let phone: TestPhone;
beforeEach(() => {
  phone = new TestPhone();
  phone.start();
});
afterEach(() => phone.remove());

test("a business has one credential on this phone, for one executor", async () => {
  const [one, other] = await Promise.all([
    getOrCreateBankTerminalCredential("shop-1"),
    getOrCreateBankTerminalCredential("shop-1"),
  ]);
  expect(other).toEqual(one);
  const bound = { ...one, executorId: "phone-1" };
  expect(await bindBankTerminalExecutor("shop-1", "phone-1")).toEqual(bound);
  await expect(bindBankTerminalExecutor("shop-1", "phone-2")).rejects.toThrow(
    "BANK_TERMINAL_EXECUTOR_IDENTITY_CONFLICT",
  );
  phone.start();
  expect(await readBankTerminalCredential("shop-1")).toEqual(bound);
  expect(phone.keychain.get(place)).toBe(JSON.stringify(bound));
});

test("a damaged credential is named and not replaced", async () => {
  const { enrollmentSecret, ...rest } = await getOrCreateBankTerminalCredential("shop-1");
  const damaged = JSON.stringify({
    ...rest,
    enrollmentSecret: enrollmentSecret.toUpperCase().replace(/\d/g, "A"),
  });
  phone.keychain.set(place, damaged);
  await expect(getOrCreateBankTerminalCredential("shop-1")).rejects.toThrow(
    "BANK_TERMINAL_CREDENTIAL_CORRUPT",
  );
  expect(phone.keychain.get(place)).toBe(damaged);
  await expect(getOrCreateBankTerminalCredential("shop.1")).rejects.toThrow("BANK_TERMINAL_INVALID_BUSINESS");
});

test("a build without sockets has none", async () => {
  startTerminalRun(null);
  await expect(readBankTerminalCredential("shop-1")).rejects.toThrow("BANK_TERMINAL_NATIVE_BUILD_REQUIRED");
});
