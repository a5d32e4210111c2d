export const CARD_ENTITY_TYPES = ["product", "category", "unit", "currency", "order", "customer"] as const;
export type CardEntityType = (typeof CARD_ENTITY_TYPES)[number];

/** One record of the shop in an assistant's reply; what it holds besides depends on the entity type. */
export type CardItem = { id: number; name: string; actions: string[]; [field: string]: unknown };

export type CardData =
  | { type: "single"; entityType: CardEntityType; data: CardItem }
  | { type: "list"; entityType: CardEntityType; items: CardItem[] };

export type CardRow = { entityType: CardEntityType; data: CardItem };

/** What one of the assistant's tools gave back. */
export type ToolResultEntry = {
  toolName: string;
  cardType?: string;
  /** The server's reply record, or the same as JSON text. */
  result: unknown;
};
