import type { ChartNode } from "@/domain/accounting/records";
import { matches, searchKey } from "@/domain/text/search";

/** A visible row of the chart of accounts. */
export interface ChartRowItem {
  node: ChartNode;
  /** 0 at the top. */
  depth: number;
  hasChildren: boolean;
  expanded: boolean;
  /** The search matches this account itself, not only one above or below it. */
  matched: boolean;
}

export function chartNodeMatches(node: Pick<ChartNode, "code" | "name">, query: string): boolean {
  const wanted = searchKey(query);
  // The code of an account begins with the code of its parent, so "11" finds account 11 and all accounts below it.
  if (/^[0-9]+$/.test(wanted)) return node.code.startsWith(wanted);
  return matches(query, node.name, node.code);
}

const childrenOf = (node: ChartNode) => node.children ?? [];

/**
 * Returns the visible rows of the tree. A search hides branches without a match and expands the accounts above each
 * match. The user can expand a match to see all accounts below it, unless some of these accounts match too. Below such
 * a match, only the branches with matches are shown.
 */
export function flattenChartTree(
  roots: readonly ChartNode[],
  expandedIds: ReadonlySet<string>,
  query = "",
): ChartRowItem[] {
  const isSearching = searchKey(query) !== "";
  const found = isSearching ? findBranches(roots, query) : null;
  const rows: ChartRowItem[] = [];

  const visit = (node: ChartNode, depth: number, insideMatch: boolean) => {
    const children = childrenOf(node);
    const isFiltered = found !== null && !insideMatch;
    if (isFiltered && !found.has(node.id)) return;
    const matched = isSearching && chartNodeMatches(node, query);
    const isOpenedBySearch = isFiltered && children.some((child) => found.has(child.id));
    const expanded = isOpenedBySearch || expandedIds.has(node.id);
    rows.push({ node, depth, hasChildren: children.length > 0, expanded, matched });
    if (!expanded) return;
    for (const child of children) visit(child, depth + 1, insideMatch || (matched && !isOpenedBySearch));
  };
  for (const root of roots) visit(root, 0, false);
  return rows;
}

/** Returns the ids of the accounts that match, and of all accounts above them. */
function findBranches(roots: readonly ChartNode[], query: string): ReadonlySet<string> {
  const found = new Set<string>();
  const search = (node: ChartNode): boolean => {
    const below = childrenOf(node).map(search);
    const isFound = below.includes(true) || chartNodeMatches(node, query);
    if (isFound) found.add(node.id);
    return isFound;
  };
  roots.forEach(search);
  return found;
}

/** Returns the ids of all accounts that can be expanded, parents before their children. */
export function chartParentIds(roots: readonly ChartNode[]): string[] {
  return roots.flatMap((node) => {
    const children = childrenOf(node);
    return children.length > 0 ? [node.id, ...chartParentIds(children)] : [];
  });
}

export function countChartNodes(roots: readonly ChartNode[]): number {
  return roots.reduce((count, node) => count + 1 + countChartNodes(childrenOf(node)), 0);
}
