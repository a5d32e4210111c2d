import type { CardData, CardItem, CardRow } from "./card-data";

export type ListCard = Extract<CardData, { type: "list" }>;

export function flattenCardRows(cards: readonly CardData[]): CardRow[] {
  return cards.flatMap((card) => {
    const { entityType } = card;
    if (card.type === "single") return card.data ? [{ entityType, data: card.data }] : [];
    const items: readonly (CardItem | null | undefined)[] = Array.isArray(card.items) ? card.items : [];
    return items.flatMap((item) => (item?.id && item.name ? [{ entityType, data: item }] : []));
  });
}

export function groupCardRowsAsListCards(rows: readonly CardRow[]): ListCard[] {
  const groups = new Map<string, ListCard>();
  for (const { entityType, data } of rows) {
    const group = groups.get(entityType);
    if (group) group.items.push(data);
    else groups.set(entityType, { type: "list", entityType, items: [data] });
  }
  return [...groups.values()];
}
