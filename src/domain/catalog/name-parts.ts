/** The service writes colour and size behind a name, "کفش (قرمز، ۴۲)": cut off there, two shoes look the same. */
export function nameParts(name: string): { title: string; variant: string | null } {
  const [, title = name, variant = null] = /^(.*\S)\s*\(([^()]+)\)$/.exec(name) ?? [];
  return { title, variant };
}
