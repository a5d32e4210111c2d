import type { Feature } from "../context";
import { chats } from "./chats";
import { gallery } from "./gallery";
import { goals } from "./goals";

export const assistant: Feature = (app, shop) => {
  // First, because "goals" would read as the id of a chat.
  goals(app, shop);
  chats(app, shop);
  gallery(app, shop);
};
