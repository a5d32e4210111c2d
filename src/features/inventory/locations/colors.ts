/** The star of the place where a variant mainly lies. */
export const AMBER = "#eb9423";
