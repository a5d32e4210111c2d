import type { CategoryRecord } from "@/core/product-data-store";
import { matches } from "@/domain/text/search";

export type CategoryOption = {
  category: CategoryRecord;
  /** 0 at the top. */
  level: number;
  hasChildren: boolean;
  isExpanded: boolean;
};

type View = { search: string; expanded: ReadonlySet<number> };

/** Returns the visible rows of the category tree. A search leaves only the matches and their ancestors. */
export function categoryOptions(categories: readonly CategoryRecord[], view: View): CategoryOption[] {
  const isSearch = view.search.trim() !== "";
  const ids = new Set(categories.map(({ id }) => id));
  const childrenOf = new Map<number | null, CategoryRecord[]>();
  for (const category of categories) {
    const { parentId } = category;
    // If the parent is not in the list, its children are shown at the top level.
    const key = parentId !== null && ids.has(parentId) ? parentId : null;
    childrenOf.set(key, [...(childrenOf.get(key) ?? []), category]);
  }

  const rowsUnder = (parentId: number | null, level: number): CategoryOption[] =>
    (childrenOf.get(parentId) ?? []).flatMap((category) => {
      const isExpanded = isSearch || view.expanded.has(category.id);
      const below = isExpanded ? rowsUnder(category.id, level + 1) : [];
      const isFound = matches(view.search, category.name, category.description);
      if (isSearch && below.length === 0 && !isFound) return [];
      const hasChildren = isSearch ? below.length > 0 : childrenOf.has(category.id);
      return [{ category, level, hasChildren, isExpanded }, ...below];
    });
  return rowsUnder(null, 0);
}

/** Returns the ids of all categories that must be expanded so that the chosen ones are visible. */
export function ancestorsOf(categories: readonly CategoryRecord[], chosen: readonly number[]): Set<number> {
  const parentOf = new Map(categories.map(({ id, parentId }) => [id, parentId]));
  const ancestors = new Set<number>();
  for (const id of chosen) {
    let parentId = parentOf.get(id);
    while (parentId && parentOf.has(parentId) && !ancestors.has(parentId)) {
      ancestors.add(parentId);
      parentId = parentOf.get(parentId);
    }
  }
  return ancestors;
}
