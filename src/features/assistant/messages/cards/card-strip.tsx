import { View } from "react-native";
import type { CardRow } from "@/domain/assistant/card-data";
import { inOrder } from "@/ui/in-order";
import { ChatHorizontalScroll } from "../tables/chat-horizontal-scroll";
import { CardErrorBoundary } from "./card-error-boundary";
import { type EntityAction, EntityCard } from "./entity-card";

type CardStripProps = {
  rows: readonly CardRow[];
  /** Returns the actions that the user may take on a record. Omitted while the reply is still being written. */
  actionsOf?: (row: CardRow) => readonly string[];
  onAction?: (row: CardRow, action: EntityAction) => void;
};

/** Shows up to three records: a single one as wide as the message, two or three side by side. */
export function CardStrip({ rows, ...actions }: CardStripProps) {
  if (rows.length === 1) return <GuardedCard row={rows[0]} {...actions} />;
  return (
    <ChatHorizontalScroll rtlStartKey={rows.map(keyOf).join("|")}>
      <View className="grow flex-row-reverse gap-2">
        {inOrder(rows, (row, place) => (
          <GuardedCard key={`${keyOf(row)}-${place}`} row={row} {...actions} compact />
        ))}
      </View>
    </ChatHorizontalScroll>
  );
}

const keyOf = ({ entityType, data }: CardRow) => `${entityType}-${data.id}`;

type CardProps = Omit<CardStripProps, "rows"> & { row: CardRow; compact?: boolean };

const GuardedCard = (props: CardProps) => (
  <CardErrorBoundary>
    <RowCard {...props} />
  </CardErrorBoundary>
);

const RowCard = ({ row, actionsOf, onAction, compact = false }: CardProps) => (
  <EntityCard
    type={row.entityType}
    data={row.data}
    actions={actionsOf?.(row) ?? []}
    onAction={(action) => onAction?.(row, action)}
    compact={compact}
    style={compact && COMPACT}
  />
);

const COMPACT = { width: 220 };
