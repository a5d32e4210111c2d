export const CARD_ENTITY_TYPES = ["product", "category", "unit", "currency", "order", "customer"] as const;
export type CardEntityType = (typeof CARD_ENTITY_TYPES)[number];

/** A record of the shop in an assistant's reply. The other fields depend on the entity type. */
export type CardItem = { id: number; name: string; actions: string[]; [field: string]: unknown };

export type CardData =
  | { type: "single"; entityType: CardEntityType; data: CardItem }
  | { type: "list"; entityType: CardEntityType; items: CardItem[] };

export type CardRow = { entityType: CardEntityType; data: CardItem };

/** The result of one of the assistant's tools. */
export type ToolResultEntry = {
  toolName: string;
  cardType?: string;
  /** The tool's output: an object or its JSON text. */
  result: unknown;
};
