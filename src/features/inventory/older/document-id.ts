/** The number of a route's document; null when it names none. */
export function documentIdOf(param: string | string[] | undefined): number | null {
  const id = Number.parseInt(typeof param === "string" ? param : "", 10);
  return id > 0 ? id : null;
}
