/**
 * Splits a name like "کفش (قرمز، ۴۲)", to which the service has added colour and size. Without them, as when
 * the end of a long name is cut off, two variants would look the same.
 */
export function nameParts(name: string): { title: string; variant: string | null } {
  const [, title = name, variant = null] = /^(.*\S)\s*\(([^()]+)\)$/.exec(name) ?? [];
  return { title, variant };
}
