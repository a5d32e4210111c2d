import { View } from "react-native";
import type { CardRow } from "@/domain/assistant/card-data";
import { groupCardRowsAsListCards } from "@/domain/assistant/card-rows";
import { convertListCardToMarkdownTable, listCardTitle } from "@/domain/assistant/card-table";
import { inOrder } from "@/ui/in-order";
import { ChatTable } from "../tables/chat-table";
import { CardErrorBoundary } from "./card-error-boundary";
import { CardStrip } from "./card-strip";
import { useCardActions } from "./use-card-actions";

const MOST_CARDS = 3;

type ReplyCardsProps = { rows: CardRow[]; onExportPdf?: () => void };

/**
 * Shows the records of a finished reply: up to three as cards with the actions that the user may take, more than three
 * as tables.
 */
export function ReplyCards({ rows, onExportPdf }: ReplyCardsProps) {
  if (rows.length > MOST_CARDS)
    return <CardTables rows={rows} keyPrefix="result-table" onExportPdf={onExportPdf} />;
  return rows.length > 0 ? <CardsWithActions rows={rows} /> : null;
}

/** The records of a reply that is still being written. Their cards have no actions yet. */
export function StreamedCards({ rows }: { rows: CardRow[] }) {
  if (rows.length > MOST_CARDS) return <CardTables rows={rows} keyPrefix="stream-table" />;
  return rows.length > 0 ? <CardStrip rows={rows} /> : null;
}

function CardsWithActions({ rows }: { rows: CardRow[] }) {
  const { actionsOf, run, question } = useCardActions();
  return (
    <View className="mt-3">
      <CardStrip rows={rows} actionsOf={actionsOf} onAction={run} />
      {question}
    </View>
  );
}

type CardTablesProps = ReplyCardsProps & { keyPrefix: string };

/** Shows many records as tables, one for each entity type. */
const CardTables = ({ rows, keyPrefix, onExportPdf }: CardTablesProps) => (
  <View className="mt-3">
    {inOrder(groupCardRowsAsListCards(rows), (list, place) => (
      <CardErrorBoundary key={`${keyPrefix}-${place}`}>
        <ListCardTable list={list} keyPrefix={`${keyPrefix}-${place}`} onExportPdf={onExportPdf} />
      </CardErrorBoundary>
    ))}
  </View>
);

type ListCardTableProps = Omit<CardTablesProps, "rows"> & {
  list: ReturnType<typeof groupCardRowsAsListCards>[number];
};

// A separate component, so that the error boundary catches errors in the conversion, which may throw because cards made
// by the server are not validated.
const ListCardTable = ({ list, keyPrefix, onExportPdf }: ListCardTableProps) => (
  <ChatTable
    table={convertListCardToMarkdownTable(list, keyPrefix)}
    title={listCardTitle(list)}
    onExportPdf={onExportPdf}
  />
);
