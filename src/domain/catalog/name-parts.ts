/**
 * Splits a name like "کفش (قرمز، ۴۲)" into the title and the variant (here colour and size), which the service appends.
 * Screens show the variant separately, because two variants would look the same if the end of a long name were cut off.
 */
export function nameParts(name: string): { title: string; variant: string | null } {
  const [, title = name, variant = null] = /^(.*\S)\s*\(([^()]+)\)$/.exec(name) ?? [];
  return { title, variant };
}
