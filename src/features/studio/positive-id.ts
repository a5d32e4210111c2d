/** The id in a route parameter, or null when it can be none. */
export function positiveId(parameter: string | string[] | undefined): number | null {
  const id = typeof parameter === "string" && parameter.trim() ? Number(parameter) : Number.NaN;
  return Number.isSafeInteger(id) && id > 0 ? id : null;
}
