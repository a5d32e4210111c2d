import { sampleTerminals } from "../../../../local-service/sample/terminals";
import { createService } from "../../../../local-service/service";
import { terminalFormOf, terminalFormProblems, terminalWriteBody, withProvider } from "./terminal-form";

const [terminal] = sampleTerminals(createService().at("naroon"));
const form = terminalFormOf(terminal);

test.each([
  ["Persian digits", { host: "۱۹۲.۱۶۸.۱.۳۰", port: "۸۸۸۸" }, []],
  ["a name in place of an address", { host: "pos.local" }, ["host"]],
  ["an address outside the shop", { host: "8.8.8.8" }, ["host"]],
  ["a port out of range", { port: "70000" }, ["port"]],
  ["a port that is no number", { port: "88a" }, ["port"]],
  ["a number that no such terminal has", { terminalId: "پایانه ۱۲" }, ["terminalId"]],
  ["blanks", { name: " ", branchId: "" }, ["name", "branchId"]],
])("%s", (_, changes, fields) => {
  expect(Object.keys(terminalFormProblems({ ...form, ...changes }))).toEqual(fields);
});

test("digits go out Latin, cleared bank numbers as null, and what the form does not show as it was", () => {
  const typed = {
    ...form,
    host: "۱۹۲.۱۶۸.۰۰۱.۰۲۰",
    port: "۸۸۸۹",
    terminalId: " ۱۲۳۴-۵۶ ۷۸\u200f",
    merchantId: "",
    serialNumber: "س۱",
  };
  expect(terminalWriteBody({ ...typed, takesMobilePayments: false }, terminal)).toMatchObject({
    host: "192.168.1.20",
    port: 8889,
    terminalId: "12345678",
    merchantId: null,
    serialNumber: "س۱",
    allowedChannels: ["pos"],
    allowedPosIds: [1],
    expectedVersion: 1,
  });
  const created = JSON.parse(JSON.stringify(terminalWriteBody(typed, undefined)));
  expect(created).toMatchObject({ allowedChannels: ["mobile"], allowedPosIds: [], settlementNote: null });
  expect(created).not.toHaveProperty("merchantId");
  expect(created).not.toHaveProperty("expectedVersion");
});

test("a provider brings its protocol and port, but keeps a port of the user's own", () => {
  const blank = terminalFormOf(undefined);
  const sadad = withProvider(blank, "sadad");
  expect(sadad).toMatchObject({ protocolProfileId: "sadad-pcpos-1.6", port: "8888" });
  expect(withProvider(sadad, "novin")).toMatchObject({ protocolProfileId: "novin-pcpos-5", port: "" });
  expect(withProvider({ ...sadad, port: "9000" }, "novin").port).toBe("9000");
});
