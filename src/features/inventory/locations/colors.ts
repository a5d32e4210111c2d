/** The colour of the star that marks a variant's primary location. */
export const AMBER = "#eb9423";
