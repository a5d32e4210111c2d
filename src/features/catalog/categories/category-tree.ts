import { matches } from "@/domain/text/search";
import type { Category } from "@/records/categories";

export const STATUS_OPTIONS = [
  { value: "all", label: "همه وضعیت‌ها" },
  { value: "active", label: "فعال" },
  { value: "inactive", label: "غیرفعال" },
];

export const LEVEL_OPTIONS = [
  { value: "all", label: "همه سطوح" },
  { value: "root", label: "اصلی" },
  { value: "child", label: "زیرمجموعه" },
];

export type CategoryRow = {
  category: Category;
  /** 0 at the top level, and for all rows of a flat list. */
  depth: number;
  hasChildren: boolean;
  isExpanded: boolean;
  parentPath: string | null;
};

export type CategoryView = {
  search: string;
  status: string;
  level: string;
  /** Ids of the expanded categories. Ignored in a flat list, and during a search, where all rows are expanded. */
  expanded: ReadonlySet<number>;
};

export type CategoryTree = ReturnType<typeof buildCategoryTree>;

export function buildCategoryTree(categories: readonly Category[]) {
  const byId = new Map<number | null, Category>(categories.map((category) => [category.id, category]));
  const paths = new Map<number, string>();
  const children = new Map<number | null, Category[]>();
  for (const category of categories) {
    // If the parent is not in the list, its children are shown at the top level.
    const key = byId.has(category.parentId) ? category.parentId : null;
    children.set(key, [...(children.get(key) ?? []), category]);
  }

  /** The names from the top of the tree down to the category. */
  function pathOf(category: Category, passed = new Set<number>()): string {
    const known = paths.get(category.id);
    if (known !== undefined) return known;
    // The parents form a cycle.
    if (passed.has(category.id)) return category.name;
    passed.add(category.id);
    const parent = byId.get(category.parentId);
    const prefix = parent ? pathOf(parent, passed) : category.parent?.name;
    const path = prefix ? `${prefix} / ${category.name}` : category.name;
    paths.set(category.id, path);
    return path;
  }

  return {
    categories,
    parentOf: ({ parentId }: Category) => byId.get(parentId),
    childrenOf: (id: number | null) => children.get(id) ?? [],
    pathOf: (category: Category) => pathOf(category),
    parentPathOf(category: Category): string | null {
      const parent = byId.get(category.parentId);
      return parent ? pathOf(parent) : (category.parent?.name ?? null);
    },
  };
}

/** Returns the rows of the list: the tree, or with a status or level filter a flat list of the matching categories. */
export function categoryRows(tree: CategoryTree, view: CategoryView): CategoryRow[] {
  const found = tree.categories.filter((category) =>
    matches(view.search, category.description, tree.pathOf(category)),
  );
  if (view.status === "all" && view.level === "all") {
    return treeRows(tree, view.search.trim() ? withAncestors(tree, found) : null, view.expanded);
  }
  return found
    .filter(
      ({ active, parentId }) =>
        (view.status === "all" || active === (view.status === "active")) &&
        (view.level === "all" || (parentId === null) === (view.level === "root")),
    )
    .map((category) => ({
      category,
      depth: 0,
      hasChildren: false,
      isExpanded: false,
      parentPath: tree.parentPathOf(category),
    }));
}

function withAncestors(tree: CategoryTree, found: readonly Category[]): Set<number> {
  const visible = new Set<number>();
  for (const match of found) {
    let category: Category | undefined = match;
    while (category && !visible.has(category.id)) {
      visible.add(category.id);
      category = tree.parentOf(category);
    }
  }
  return visible;
}

/** `found` has the ids of a search's matches and their ancestors; null without a search. */
function treeRows(
  tree: CategoryTree,
  found: ReadonlySet<number> | null,
  expanded: ReadonlySet<number>,
): CategoryRow[] {
  const rowsUnder = (parentId: number | null, depth: number): CategoryRow[] =>
    tree.childrenOf(parentId).flatMap((category) => {
      if (found && !found.has(category.id)) return [];
      const hasChildren = tree.childrenOf(category.id).length > 0;
      const isExpanded = found !== null || expanded.has(category.id);
      const row = { category, depth, hasChildren, isExpanded, parentPath: tree.parentPathOf(category) };
      return isExpanded ? [row, ...rowsUnder(category.id, depth + 1)] : [row];
    });
  return rowsUnder(null, 0);
}
