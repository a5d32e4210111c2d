import { useLocalSearchParams, useNavigation } from "expo-router";
import { useCallback, useMemo } from "react";
import {
  activeFilterKeys,
  clearedFinanceFilters,
  type FinanceFilterValues,
  type RouteParams,
  readFinanceFilters,
  serializeFinanceFilters,
} from "./filters";

type Updates = Record<string, string | undefined>;
const NONE: readonly string[] = [];

/**
 * The filters of a list or report. They are stored in the parameters of the screen's route, so that links can set them
 * and they still apply when the user returns to the screen. `defaults` and `uncounted` must be constants, because new
 * objects in each render would defeat the memoization.
 */
export function useFinanceFilters<Filters extends FinanceFilterValues>(
  defaults: Filters,
  { uncounted = NONE }: { uncounted?: readonly string[] } = {},
) {
  const params = useLocalSearchParams() as RouteParams;
  // The screen's own navigation, because `router.setParams` would change the parameters of whichever screen is focused.
  const navigation = useNavigation<{ setParams: (updates: Updates) => void }>();

  // The parameters are compared as text, so that `filters` stays the same object when only other parameters change.
  const described = JSON.stringify(
    Object.fromEntries(Object.keys(defaults).map((key) => [key, params[key] ?? undefined])),
  );
  const filters = useMemo(() => readFinanceFilters(JSON.parse(described), defaults), [described, defaults]);
  const activeKeys = useMemo(
    () => activeFilterKeys(filters, defaults, uncounted),
    [filters, defaults, uncounted],
  );

  const setFilters = useCallback(
    (values: Partial<Filters>) => navigation.setParams(escaped(serializeFinanceFilters(values, defaults))),
    [navigation, defaults],
  );
  const setFilter = useCallback(
    <Key extends keyof Filters>(key: Key, value: Filters[Key]) =>
      setFilters({ [key]: value } as unknown as Partial<Filters>),
    [setFilters],
  );
  const reset = useCallback(
    ({ all = false }: { all?: boolean } = {}) => {
      const cleared = Object.entries(clearedFinanceFilters(defaults));
      navigation.setParams(Object.fromEntries(cleared.filter(([key]) => all || !uncounted.includes(key))));
    },
    [navigation, defaults, uncounted],
  );

  return { filters, setFilter, setFilters, reset, activeKeys, activeCount: activeKeys.length, defaults };
}

/** Escapes "%", since the router decodes parameters once more when it reads them. */
const escaped = (updates: Updates): Updates =>
  Object.fromEntries(Object.entries(updates).map(([key, text]) => [key, text?.replaceAll("%", "%25")]));
