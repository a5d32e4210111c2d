import { CARD_ENTITY_TYPES, type CardData } from "./card-data";
import { members } from "./untrusted";

const BLOCK = /<CardData>([\s\S]*?)<\/CardData>/g;

/** Separates the cards from a reply's text. Removes invalid cards too, as users should not see JSON. */
export function parseCardData(given: string): { text: string; cards: CardData[] } {
  let text = given;
  const cards: CardData[] = [];
  for (const [block, content = ""] of given.matchAll(BLOCK)) {
    const card = readCard(content.trim());
    if (card) cards.push(card);
    text = text.replace(block, () => "").trim();
  }
  return { text, cards };
}

/**
 * Returns the card without its picture URLs (`thumbUrl`), or null if the card is invalid. The URLs are dropped because
 * a customer's message could make the assistant write a URL on someone else's server that contains the shop's figures,
 * and loading the picture would send them there.
 */
function readCard(json: string): CardData | null {
  try {
    const value: unknown = JSON.parse(json, (key, part) => (key === "thumbUrl" ? undefined : part));
    const fault = faultOf(value);
    if (!fault) return value as CardData;
    console.warn(`Card validation failed: ${fault}`);
    console.warn("Invalid card structure, skipping");
  } catch (error) {
    console.error("Failed to parse card JSON:", (error as Error).name);
  }
  return null;
}

/** Returns what is wrong with a card, or null. The text is logged, so it must not quote the card's data. */
function faultOf(value: unknown): string | null {
  const card = members(value);
  if (!card) return "not an object";
  if (!(CARD_ENTITY_TYPES as readonly unknown[]).includes(card.entityType)) return "invalid entityType";
  if (card.type === "single") {
    if (!members(card.data)) return "single card missing data";
    return isCardItem(card.data) ? null : "single card invalid data structure";
  }
  if (card.type !== "list") return "invalid card type";
  if (!Array.isArray(card.items)) return "list card items not an array";
  if (card.items.length === 0) return "list card has no items";
  return card.items.every(isCardItem) ? null : "invalid item in list";
}

function isCardItem(value: unknown): boolean {
  const item = members(value);
  return (
    typeof item?.id === "number" &&
    typeof item.name === "string" &&
    item.name.trim() !== "" &&
    Array.isArray(item.actions)
  );
}
