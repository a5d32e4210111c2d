import { records } from "../shop";
import { sampleBooks } from "./sample-books";

/** The books of the shop in question: `booksOf(c.var)` in a route. */
export const booksOf = records("finance", sampleBooks);
