import { holdBusiness } from "@/core/session/hold-business";

/** Makes values comparable as the user sees them: null, undefined and "" are equal, and outer spaces do not count. */
const looks = (value: unknown) => JSON.stringify(typeof value === "string" ? value.trim() : (value ?? ""));

/**
 * Returns the fields to send when an edited record is saved. Fields that the user changed, or that were already `sent`,
 * have the typed value. The others have the value from `latest`, since a colleague may have changed them after the form
 * was filled; without `latest` they are left out. A field that is undefined in `typed` counts as unchanged, because the
 * user could not edit it.
 */
export function mergeEdits<Fields extends object>(
  typed: Fields,
  filled: object,
  latest: object = {},
  sent: ReadonlySet<string> = new Set(),
): Partial<Fields> {
  const merged = Object.entries(typed).map(([field, value]) => {
    const isUntouched = !sent.has(field) && looks(value) === looks(Reflect.get(filled, field));
    return [field, isUntouched || value === undefined ? (Reflect.get(latest, field) ?? undefined) : value];
  });
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/** The names of the fields that each form has already sent. The key is the record that the form was filled with. */
const sentFields = new WeakMap<object, Set<string>>();

/** Fetches the latest record and merges the user's changes into it, for updates that send all fields of the form. */
export async function mergeIntoLatest<Fields extends object>(
  typed: Fields,
  filled: object,
  fetchLatest: () => Promise<object>,
): Promise<Partial<Fields>> {
  const business = holdBusiness();
  const latest = await fetchLatest();
  business.assertSame();
  // A field that the user resets after a lost reply is a change too, as the service may have saved the sent value.
  const sent = new Set([...(sentFields.get(filled) ?? []), ...Object.keys(mergeEdits(typed, filled))]);
  sentFields.set(filled, sent);
  return mergeEdits(typed, filled, latest, sent);
}
