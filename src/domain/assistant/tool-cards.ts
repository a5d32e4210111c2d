import type { CardData, CardEntityType, ToolResultEntry } from "./card-data";
import { cardItemOf, readId } from "./card-items";
import { type Members, members } from "./untrusted";

/**
 * The first word in this list that occurs in a tool's name decides the entity type, unless `cardType` is "product",
 * "order" or "customer".
 */
const ENTITY_BY_WORD: readonly [string, CardEntityType][] = [
  ["product", "product"],
  ["variant", "product"],
  ["order", "order"],
  ["document_sale", "order"],
  ["customer", "customer"],
  ["user", "customer"],
  ["category", "category"],
  ["categories", "category"],
  ["unit", "unit"],
  ["currency", "currency"],
];
const LISTS = ["items", "results", "list", "data"];
const RECORDS = ["product", "category", "unit", "currency", "order", "customer", "user", "saleDocument"];

/** Returns the records in a tool's result as one or several cards, or null if there is nothing to show. */
export function convertToolResultToCard(
  toolName: string,
  result: unknown,
  cardType?: string,
): CardData | CardData[] | null {
  if (!result) return null;
  if (isCardShaped(result)) return result;
  const payload = members(result)?.payload || result;
  const ready = members(payload)?.cards;
  const cards = Array.isArray(ready) ? ready.filter(isCardShaped) : [];
  if (cards.length > 0) return cards;
  const entityType = entityTypeOf(toolName, cardType);
  return entityType && cardFrom(entityType, sourceOf(payload));
}

function cardFrom(entityType: CardEntityType, source: unknown): CardData | null {
  if (Array.isArray(source)) {
    const items = source.map((record) => cardItemOf(entityType, record)).filter((item) => item !== null);
    return items.length > 0 ? { type: "list", entityType, items } : null;
  }
  const data = cardItemOf(entityType, source);
  return data && { type: "single", entityType, data };
}

function isCardShaped(value: unknown): value is CardData {
  const card = members(value);
  return typeof card?.type === "string" && typeof card.entityType === "string";
}

function entityTypeOf(toolName: string, cardType?: string): CardEntityType | null {
  if (cardType === "product" || cardType === "order" || cardType === "customer") return cardType;
  return ENTITY_BY_WORD.find(([word]) => toolName.includes(word))?.[1] ?? null;
}

/** A payload that has an id is the record itself, even if it contains lists and other records. */
function sourceOf(payload: unknown): unknown {
  const record = members(payload);
  if (!record || readId(record.id)) return payload;
  const list = LISTS.map((name) => record[name]).find(Array.isArray);
  return list ?? RECORDS.map((name) => record[name]).find(isPresent) ?? record;
}

const isPresent = (value: unknown) => value !== undefined && value !== null;

/**
 * Returns the cards to show, without repeating a single-record card. If all cards have the same entity type and some
 * show a single record, the list cards are left out, because the assistant probably found the record in them.
 */
export function selectImportantToolCards(entries: readonly unknown[]): CardData[] {
  const cards = entries.flatMap(cardsOf).filter(hasRows);
  const oneEntity = new Set(cards.map(({ entityType }) => entityType)).size === 1;
  const singles = cards.filter(({ type }) => type === "single");
  const seen = new Set<string>();
  return (oneEntity && singles.length > 0 ? singles : cards).filter((card) => {
    if (card.type !== "single") return true;
    const key = `${card.entityType}:${card.data.id}`;
    return !seen.has(key) && seen.add(key);
  });
}

function cardsOf(entry: unknown): CardData[] {
  if (isCardShaped(entry)) return [entry];
  if (Array.isArray(entry)) return entry.every(isCardShaped) ? entry : [];
  const { toolName, result, cardType } = (members(entry) ?? {}) as Partial<ToolResultEntry>;
  if (typeof toolName !== "string") return [];
  const converted = convertToolResultToCard(toolName, result, cardType);
  return converted ? [converted].flat() : [];
}

function hasRows(card: CardData): boolean {
  const parts = card as unknown as Members;
  return parts.type === "single" ? members(parts.data) !== null : Array.isArray(parts.items);
}
