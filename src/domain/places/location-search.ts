/*
 * Looks up and searches Iranian provinces and their cities by names as people type them. Both
 * sides of a comparison are reduced with `searchKey`, so spelling variants meet while results keep
 * the table's spelling. The resolving functions need the whole name and give null without a match;
 * the searching ones accept a part and give a list.
 */
import { matches, searchKey } from "../text/search";
import { IRAN_PROVINCES, type IranProvince } from "./iran-provinces";

export function getProvinceByName(name: string): IranProvince | null {
  const wanted = searchKey(name);
  if (!wanted) return null;
  return IRAN_PROVINCES.find((province) => searchKey(province.name) === wanted) ?? null;
}

/**
 * Returns a copy, so that a caller can sort or change it without altering the table. An unknown
 * province gives an empty list.
 */
export const getCitiesByProvince = (name: string): string[] => [...(getProvinceByName(name)?.cities ?? [])];

export const getAllProvinceNames = (): string[] => IRAN_PROVINCES.map(({ name }) => name);

export const resolveProvinceName = (name?: string | null): string | null =>
  getProvinceByName(name ?? "")?.name ?? null;

type Location = { province?: string | null; city?: string | null };

/**
 * Without a known province the result is null, even if the city exists somewhere, because equal
 * names occur in different places.
 */
export function resolveCityName({ province, city }: Location): string | null {
  const wanted = searchKey(city ?? "");
  if (!wanted) return null;
  return getCitiesByProvince(province ?? "").find((name) => searchKey(name) === wanted) ?? null;
}

/** Returns both names as spelled in `IRAN_PROVINCES`. A name that is not listed there stays as typed. */
export const canonicalizeLocation = ({ province, city }: Location) => ({
  province: resolveProvinceName(province) ?? province ?? "",
  city: resolveCityName({ province, city }) ?? city ?? "",
});

/** An empty query matches every name, also in `searchProvinces` and `searchCities`. */
export const filterLocationNames = (names: readonly string[], query?: string | null): string[] =>
  names.filter((name) => matches(query, name));

/**
 * Returns the table's own objects in table order, so callers must not modify them.
 */
export const searchProvinces = (query?: string | null): IranProvince[] =>
  IRAN_PROVINCES.filter(({ name }) => matches(query, name));

/**
 * The province must be named in full: "خراسان" alone gives no cities, whatever the query.
 */
export const searchCities = ({ province, query }: { province: string; query?: string | null }): string[] =>
  filterLocationNames(getCitiesByProvince(province), query);
