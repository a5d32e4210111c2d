/*
 * Checks which branches `filterBranches` keeps, and in what order, using three fixed records.
 * Branch 1 is at the top and has one inactive point of sale, branch 2 is its child, and branch 3
 * has a parent id but a null parent record.
 */
import type { Branch, PointOfSale } from "@/records/branches/api";
import { filterBranches } from "./filters";

const base = { address: null, businessId: "b", parentId: null };
const center = { ...base, id: 1, name: "شعبه مرکزی", address: "خیابان Vali Asr" };
const closedTill: PointOfSale = {
  id: 1,
  name: "صندوق",
  branchId: 1,
  type: "IN_PERSON",
  active: false,
  businessId: "b",
};
const branches: Branch[] = [
  { ...center, parent: null, children: [], pointOfSales: [closedTill] },
  { ...base, id: 2, name: "انبار", parentId: 1, parent: center, children: [], pointOfSales: [] },
  { ...base, id: 3, name: "غرفه", parentId: 9, parent: null, children: [], pointOfSales: [] },
];

// A row names only the filters it is about, and the test fills in neutral values for the others.
// Branch 3 is missing from the top level because its `parentId` decides, not its null parent.
test.each([
  ["no filter", {}, [1, 2, 3]],
  ["blanks alone", { search: "  " }, [1, 2, 3]],
  ["an address in other letters", { search: " vali asr" }, [1]],
  ["the parent's name", { search: "مرکزی" }, [1, 2]],
  ["the parent's name, below it", { search: "مرکزی", level: "child" }, [2]],
  ["the top level", { level: "root" }, [1]],
  ["a channel that is switched off", { channel: "IN_PERSON" }, [1]],
  ["no channel", { channel: "none" }, [2, 3]],
])("branches are found by %s", (_case, filters, ids) => {
  const found = filterBranches(branches, { search: "", level: "all", channel: "all", ...filters });
  expect(found.map(({ id }) => id)).toEqual(ids);
});
