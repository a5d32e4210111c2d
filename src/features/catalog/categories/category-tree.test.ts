/*
 * Checks which rows `categoryRows` returns from one small tree, in what order and at what depth,
 * and the parent paths they carry. Each case changes just the settings it is about, on top of
 * `all`.
 */
import type { Category } from "@/records/categories";
import { buildCategoryTree, type CategoryView, categoryRows } from "./category-tree";

/**
 * `more` is spread last, so it can replace any of the defaults.
 */
const category = (
  id: number,
  name: string,
  parentId: number | null,
  more: Partial<Category> = {},
): Category => ({
  id,
  name,
  parentId,
  active: true,
  children: [],
  _count: { products: 0, children: 0 },
  ...more,
});

/**
 * Category 5 names a parent that is not in the list, so it moves to the top level. Categories 6
 * and 7 are each other's parent, so no branch from the top reaches them and they appear just in
 * flat lists.
 */
const tree = buildCategoryTree([
  category(1, "پوشاک", null),
  category(2, "Shirts", 1, { active: false }),
  category(3, "آستین کوتاه", 2),
  category(4, "کفش", 1),
  category(5, "بی‌سرپرست", 404, { parent: { name: "حذف‌شده" } }),
  category(6, "مرغ", 7),
  category(7, "تخم‌مرغ", 6),
]);

const all: CategoryView = { search: "", status: "all", level: "all", expanded: new Set([1, 2]) };

// The last column lists the expected rows, each written as "depth:id".
test.each<[string, Partial<CategoryView>, string]>([
  ["opens its branches and keeps those without a parent at the top", {}, "0:1 1:2 2:3 1:4 0:5"],
  ["hides what lies under a folded category", { expanded: new Set([1]) }, "0:1 1:2 1:4 0:5"],
  [
    "finds by any capitals, with all above and below",
    { search: " shirts ", expanded: new Set() },
    "0:1 1:2 2:3",
  ],
  ["finds by the name of a parent that was not sent", { search: "حذف" }, "0:5"],
  ["becomes flat under a filter", { level: "child" }, "0:2 0:3 0:4 0:5 0:6 0:7"],
  ["shows under a filter only the matches themselves", { status: "active", search: "کوتاه" }, "0:3"],
])("the tree %s", (_, view, rows) => {
  const shown = categoryRows(tree, { ...all, ...view });
  expect(shown.map(({ depth, category: { id } }) => `${depth}:${id}`).join(" ")).toBe(rows);
});

test("a row names the way down to it, also where parents go round in a circle", () => {
  const paths = categoryRows(tree, { ...all, level: "child" }).map(({ parentPath }) => parentPath);
  // The path of 6 climbs to 7 and back to 6, where it stops with the bare name. So 7 is stored as
  // 6 / 7, and 6 as 6 / 7 / 6.
  expect(paths).toEqual(["پوشاک", "پوشاک / Shirts", "پوشاک", "حذف‌شده", "مرغ / تخم‌مرغ", "مرغ / تخم‌مرغ / مرغ"]);
});
