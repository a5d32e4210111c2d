/*
 * Draws one document as a row in a list. A posted document shows its meta text alone, and another
 * status adds a chip to it. A reversed document is also faded, and its amount gets the plain tone
 * whichever way the money went.
 */
import { memo } from "react";
import { View } from "react-native";
import { Text } from "@/ui/text";
import { FinanceListRow } from "../../kit/list-row";
import { DocumentStatusChip } from "../../kit/status-chip";
import type { DocumentRow } from "../document-row";
import { DOCUMENT_TYPE_ICONS } from "./document-looks";

type DocumentListRowProps = { row: DocumentRow; onPress: (row: DocumentRow) => void; separator?: boolean };

/**
 * `memo` skips a row only while its props stay the same, so the list has to pass a stable
 * `onPress`.
 */
export const DocumentListRow = memo(function DocumentListRow({
  row,
  onPress,
  separator = true,
}: DocumentListRowProps) {
  const { type, title, subtitle, meta, amount, caption, flow, status } = row;
  const isReversed = status === "REVERSED";
  return (
    <FinanceListRow
      leadingIcon={DOCUMENT_TYPE_ICONS[type]}
      title={title}
      subtitle={subtitle}
      meta={status === "POSTED" ? meta : <MetaWithStatus meta={meta} status={status} />}
      amount={amount}
      amountTone={isReversed || flow === "neutral" ? "plain" : flow}
      amountCaption={caption}
      onPress={() => onPress(row)}
      separator={separator}
      accessibilityLabel={[title, subtitle, meta].filter(Boolean).join("، ")}
      style={isReversed && FADED}
    />
  );
});

/**
 * The meta text is cut to one line, and the chip wraps below it when both do not fit side by side.
 */
function MetaWithStatus({ meta, status }: Pick<DocumentRow, "meta" | "status">) {
  return (
    <View className="max-w-full flex-row-reverse flex-wrap items-center gap-x-2 gap-y-1">
      <Text numberOfLines={1} className="max-w-full font-num text-[12px] text-muted-foreground">
        {meta}
      </Text>
      <DocumentStatusChip status={status} />
    </View>
  );
}

/**
 * Kept outside the component, so reversed rows share one style object across renders.
 */
const FADED = { opacity: 0.7 };
