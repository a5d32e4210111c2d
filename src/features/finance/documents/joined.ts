/** Joins the parts that are not empty into one line. */
export function joined(...parts: (string | false | null | undefined)[]): string {
  return parts.filter((part) => part && part.trim() !== "").join(" · ");
}
