/*
 * Adds the assistant's goal, chat and gallery routes to the app.
 */
import type { Feature } from "../context";
import { chats } from "./chats";
import { gallery } from "./gallery";
import { goals } from "./goals";

export const assistant: Feature = (app, shop) => {
  goals(app, shop);
  chats(app, shop);
  gallery(app, shop);
};
