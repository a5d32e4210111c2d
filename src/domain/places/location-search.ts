import { toLatinDigits } from "../text/digits";
import { normalizePersianChars } from "../text/persian";
import { IRAN_PROVINCES, type IranProvince } from "./iran-provinces";

/** Diacritics, the tatweel and the marks that are not seen. */
const INVISIBLE = /[\u064b-\u065f\u0640\u200b-\u200f\ufeff]/g;

/** The form by which place names are compared: how they are spaced and on which keyboard they were typed is gone. */
export function normalizeLocationName(name: string): string {
  return toLatinDigits(normalizePersianChars(name))
    .replaceAll("\u0622", "\u0627")
    .replace(INVISIBLE, "")
    .replace(/\s/g, "")
    .toLowerCase();
}

export function getProvinceByName(name: string): IranProvince | null {
  const wanted = normalizeLocationName(name);
  if (!wanted) return null;
  return IRAN_PROVINCES.find((province) => normalizeLocationName(province.name) === wanted) ?? null;
}

export const getCitiesByProvince = (name: string): string[] => [...(getProvinceByName(name)?.cities ?? [])];

export const getAllProvinceNames = (): string[] => IRAN_PROVINCES.map(({ name }) => name);

export const resolveProvinceName = (name?: string | null): string | null =>
  getProvinceByName(name ?? "")?.name ?? null;

type Location = { province?: string | null; city?: string | null };

export function resolveCityName({ province, city }: Location): string | null {
  const wanted = normalizeLocationName(city ?? "");
  if (!wanted) return null;
  return getCitiesByProvince(province ?? "").find((name) => normalizeLocationName(name) === wanted) ?? null;
}

/** The names as the table writes them; what it does not know stays as it was typed. */
export const canonicalizeLocation = ({ province, city }: Location) => ({
  province: resolveProvinceName(province) ?? province ?? "",
  city: resolveCityName({ province, city }) ?? city ?? "",
});

const matches = (query: string | null | undefined) => {
  const wanted = normalizeLocationName(query ?? "");
  return (name: string) => normalizeLocationName(name).includes(wanted);
};

/** An empty query keeps every name, here and below. */
export const filterLocationNames = (names: readonly string[], query?: string | null): string[] =>
  names.filter(matches(query));

export function searchProvinces(query?: string | null): IranProvince[] {
  const isMatch = matches(query);
  return IRAN_PROVINCES.filter(({ name }) => isMatch(name));
}

export const searchCities = ({ province, query }: { province: string; query?: string | null }): string[] =>
  filterLocationNames(getCitiesByProvince(province), query);
