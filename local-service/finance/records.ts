import { type Place, records } from "../shop";
import type { Books } from "./books";
import { sampleBooks } from "./sample-books";
import { bookDeposits, bookOrders } from "./sample-sales";

const openedBooks = records("finance", sampleBooks);

/** The books of the shop in question, up to its latest sale: `booksOf(c.var)` in a route. */
export function booksOf(place: Place): Books {
  const books = openedBooks(place);
  bookOrders(books, place);
  bookDeposits(books, place);
  return books;
}
