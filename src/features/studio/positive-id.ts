/** Returns the id in a route parameter, or null if it is missing or invalid. */
export function positiveId(parameter: string | string[] | undefined): number | null {
  const id = typeof parameter === "string" && parameter.trim() ? Number(parameter) : Number.NaN;
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}
