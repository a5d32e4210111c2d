import { type Place, records } from "../shop";
import type { Books } from "./books";
import { sampleBooks } from "./sample-books";
import { bookDeposits, bookOrders } from "./sample-sales";

const openedBooks = records("finance", sampleBooks);

/** Returns the shop's books, after posting its latest sales and deposits. */
export function booksOf(place: Place): Books {
  const books = openedBooks(place);
  bookOrders(books, place);
  bookDeposits(books, place);
  return books;
}
