import { holdBusiness } from "@/core/session/hold-business";

/** To the user an empty field is an empty field, and spaces around a text are none. */
const looks = (value: unknown) => JSON.stringify(typeof value === "string" ? value.trim() : (value ?? ""));

/**
 * What saving an edited record sends: what the user changed, and the rest as `latest` has it, since a colleague may
 * have changed that after the form was filled. Without `latest` the rest is left out, and so is a field that is
 * undefined: the user could not change it.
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

/** The fields that each form has sent, by the record that it was filled with. */
const sentFields = new WeakMap<object, Set<string>>();

/** For a service that takes the record as a whole: over what it holds right now. */
export async function mergeIntoLatest<Fields extends object>(
  typed: Fields,
  filled: object,
  fetchLatest: () => Promise<object>,
): Promise<Partial<Fields>> {
  const business = holdBusiness();
  const latest = await fetchLatest();
  business.assertSame();
  // A field that is put back after a lost reply is a change too: the service may hold what was sent.
  const sent = new Set([...(sentFields.get(filled) ?? []), ...Object.keys(mergeEdits(typed, filled))]);
  sentFields.set(filled, sent);
  return mergeEdits(typed, filled, latest, sent);
}
