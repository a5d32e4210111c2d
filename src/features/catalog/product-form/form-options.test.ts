import type { CategoryRecord } from "@/core/product-data-store";
import { ancestorsOf, categoryOptions } from "./category-options";
import { buildUnitOptions, type UnitOption } from "./unit-options";

const category = (id: number, name: string, parentId: number | null = null): CategoryRecord => ({
  id,
  name,
  parentId,
});
/** The first category comes before its parent, and the parent of the last one does not exist. */
const categories = [
  category(3, "لعابی", 2),
  category(1, "آشپزخانه"),
  category(2, "سفال", 1),
  category(4, "شیشه", 1),
  category(5, "بی‌سرپرست", 99),
];

test("the tree shows what is unfolded, or what a search finds with the way down to it", () => {
  const rows = (search: string, expanded: ReadonlySet<number> = new Set()) =>
    categoryOptions(categories, { search, expanded }).map((one) => [
      one.category.id,
      one.level,
      one.hasChildren,
    ]);
  expect(rows(" ")).toEqual([
    [1, 0, true],
    [5, 0, false],
  ]);
  expect(rows("", ancestorsOf(categories, [3]))).toEqual([
    [1, 0, true],
    [2, 1, true],
    [3, 2, false],
    [4, 1, false],
    [5, 0, false],
  ]);
  expect(rows("لعاب")).toEqual([
    [1, 0, true],
    [2, 1, true],
    [3, 2, false],
  ]);
  expect(rows("سفال")).toEqual([
    [1, 0, true],
    [2, 1, false],
  ]);
});

test("parents in a circle do not keep the sheet from opening", () => {
  expect(ancestorsOf([category(1, "الف", 2), category(2, "ب", 1)], [1])).toEqual(new Set([1, 2]));
});

test("of each kind there is one unit: the chosen one, else the usual one", () => {
  const unit = (id: number, type: string, baseUnitLabel: string) =>
    ({ id, type, baseUnitLabel }) as UnitOption;
  const units = [unit(1, "WEIGHT", "گرم"), unit(2, "WEIGHT", "کیلوگرم"), unit(3, "COUNT", "بسته")];
  expect(buildUnitOptions(units, 0).map((one) => one.id)).toEqual([3, 2]);
  expect(buildUnitOptions(units, 1).map((one) => one.id)).toEqual([3, 1]);
});
