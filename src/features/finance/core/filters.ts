/** A filter is either one text or a list of texts, like its default value. */
export type FinanceFilterValue = string | readonly string[];
export type FinanceFilterValues = Record<string, FinanceFilterValue>;
/** Route parameters as the router returns them: a repeated parameter is a list. */
export type RouteParams = Record<string, string | string[] | undefined>;

/**
 * Reads the filters of a list or report from its route parameters. A filter whose parameter is missing gets its default
 * value, a filter whose parameter is empty stays empty.
 */
export function readFinanceFilters<Filters extends FinanceFilterValues>(
  params: RouteParams,
  defaults: Filters,
): Filters {
  const read = Object.entries(defaults).map(([key, standard]) => {
    const param = params[key];
    if (param === undefined) return [key, standard];
    return [key, typeof standard === "string" ? firstParam(param) : splitList(param)];
  });
  return Object.fromEntries(read) as Filters;
}

const firstParam = (param: string | string[]) => [param].flat()[0] ?? "";

const splitList = (param: string | string[]) =>
  [param].flat().flatMap((text) =>
    text
      .split(",")
      .map((piece) => piece.trim())
      .filter(Boolean),
  );

/** Whether two values of a filter are equal. The order of a list does not matter. */
export function sameFilterValue(one: FinanceFilterValue, other: FinanceFilterValue): boolean {
  if (typeof one === "string" && typeof other === "string") return one === other;
  const sorted = [other].flat().sort();
  return (
    [one].flat().length === sorted.length &&
    [one]
      .flat()
      .sort()
      .every((text, index) => text === sorted[index])
  );
}

/** Returns route parameters for changed filters. Default values become `undefined`, which removes the parameter. */
export function serializeFinanceFilters(
  values: Partial<FinanceFilterValues>,
  defaults: FinanceFilterValues,
): Record<string, string | undefined> {
  const updates: Record<string, string | undefined> = {};
  for (const [key, value] of Object.entries(values)) {
    if (value === undefined || !Object.hasOwn(defaults, key)) continue;
    updates[key] = sameFilterValue(value, defaults[key]) ? undefined : [value].flat().join(",");
  }
  return updates;
}

export function clearedFinanceFilters(defaults: FinanceFilterValues): Record<string, undefined> {
  return Object.fromEntries(Object.keys(defaults).map((key) => [key, undefined]));
}

/**
 * Returns the keys of the filters that are neither empty nor set to their default, in the order of `defaults`, without
 * those in `uncounted`.
 */
export function activeFilterKeys(
  values: FinanceFilterValues,
  defaults: FinanceFilterValues,
  uncounted: readonly string[] = [],
): string[] {
  return Object.keys(defaults).filter(
    (key) =>
      !uncounted.includes(key) && values[key].length > 0 && !sameFilterValue(values[key], defaults[key]),
  );
}
