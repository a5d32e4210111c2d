/*
 * Checks that changing a compared connection detail invalidates an earlier connection test, while
 * lenient comparison accepts a model learned later.
 */
import { sameProbeConfiguration } from "./configuration";
import type { TerminalConfiguration } from "./intent";

const tested: TerminalConfiguration = {
  terminalId: "terminal-1",
  terminalRevision: 2,
  terminalBankId: "12345678",
  merchantBankId: "987654",
  profileId: "sadad-pcpos-1.6",
  endpoint: { host: "192.168.1.50", port: 8888 },
  executorId: "phone-1",
};

test.each<Partial<TerminalConfiguration>>([
  { terminalId: "terminal-2" },
  { terminalRevision: 3 },
  { terminalBankId: "12345679" },
  { merchantBankId: "987655" },
  { model: "S920" },
  { profileId: "novin-pos" },
  { endpoint: { host: "192.168.1.51", port: 8888 } },
  { endpoint: { host: "192.168.1.50", port: 8889 } },
  { executorId: "phone-2" },
])("a test of the connection says nothing about a terminal with %j", (change) => {
  // An unchanged copy must match first, so the rejection below can only come from the change. The
  // spread is shallow, which is why the endpoint rows repeat both host and port.
  expect(sameProbeConfiguration(tested, { ...tested })).toBe(true);
  expect(sameProbeConfiguration(tested, { ...tested, ...change })).toBe(false);
});

test("details that have become known since do not undo a test", () => {
  expect(sameProbeConfiguration(tested, { ...tested, model: "S920" }, "lenient")).toBe(true);
});
