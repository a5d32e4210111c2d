/** A filter is one text or a list of texts; its default decides which. */
export type FinanceFilterValue = string | readonly string[];
export type FinanceFilterValues = Record<string, FinanceFilterValue>;
/** As the router gives them; a repeated parameter is a list. */
export type RouteParams = Record<string, string | string[] | undefined>;

/** The filters of a list or report as they stand in its route. A parameter that is there wins over the default. */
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

/** Lists are the same in any order. */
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

/** The changed parameters; `undefined` takes one out of the route. */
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

/** The filters that narrow the list, in the order of the defaults. */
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
