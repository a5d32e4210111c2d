/** Returns the document id in a route parameter, or null if there is no valid one. */
export function documentIdOf(param: string | string[] | undefined): number | null {
  const id = Number.parseInt(typeof param === "string" ? param : "", 10);
  return id > 0 ? id : null;
}
