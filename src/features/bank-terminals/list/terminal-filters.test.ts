/*
 * Checks which terminals pass the search and filters, and which providers are offered. The table
 * runs against four terminals built from two samples, and compares ids in order, so a changed
 * order fails as well.
 */
import type { BankTerminal } from "@/domain/terminals/records";
import { sampleTerminals } from "../../../../local-service/sample/terminals";
import { createService } from "../../../../local-service/service";
import { filterTerminals, NO_TERMINAL_FILTERS, providerOptions } from "./terminal-filters";

const branches = [
  { id: 1, name: "شعبه پیروزی" },
  { id: 2, name: "شعبه نارمک" },
];
const [sadad, novin] = sampleTerminals(createService().at("naroon"));
/**
 * The copies differ just in what the cases need: an inactive one in branch 2, an archived one and
 * a dedicated one. The new ids tell copies of the same sample apart.
 */
const terminals: BankTerminal[] = [
  sadad,
  { ...novin, branchId: 2, active: false },
  { ...novin, id: "old", archivedAt: "2026-02-10T08:30:00.000Z" },
  {
    ...sadad,
    id: "till",
    ownership: { mode: "DEDICATED", state: "ACTIVE", epoch: 1, executorId: null, pendingMode: null },
  },
];

test.each([
  ["all that are in use", {}, [sadad.id, novin.id, "till"]],
  ["a number typed in Persian digits", { search: " ۸۷۶۵۴۳۲۱ " }, [novin.id]],
  ["the name of a provider", { search: "سداد" }, [sadad.id, "till"]],
  ["the name of a branch", { search: "نارمک" }, [novin.id]],
  ["an archived one is not active, whatever it says", { status: "ACTIVE" }, [sadad.id, "till"]],
  ["archived", { status: "ARCHIVED" }, ["old"]],
  ["inactive", { status: "INACTIVE" }, [novin.id]],
  ["one without an owner is neither shared nor dedicated", { access: "SHARED" }, []],
  [
    "filters and search together",
    { status: "ALL", provider: "novin", branch: "1", search: "192.168" },
    ["old"],
  ],
])("%s", (_, filters, expected) => {
  // Each case states what differs from the defaults. In the last one, "ALL" admits four, the
  // provider leaves two, and branch 1 leaves "old".
  const found = filterTerminals(terminals, branches, { ...NO_TERMINAL_FILTERS, search: "", ...filters });
  expect(found.map(({ id }) => id)).toEqual(expected);
});

test("only providers with terminals are on offer", () => {
  expect(providerOptions([sadad, sadad]).map(({ label }) => label)).toEqual(["همه ارائه‌دهندگان", "سداد"]);
});
