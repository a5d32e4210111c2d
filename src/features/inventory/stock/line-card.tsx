import { View } from "react-native";
import type { StockDocumentType } from "@/domain/inventory/stock-labels";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { NONE, signedNumber } from "../numbers";
import type { StockDocumentLine } from "./records";

type LineCardProps = { line: StockDocumentLine; type: StockDocumentType };

export function LineCard({ line, type }: LineCardProps) {
  return (
    <View className="gap-1.5 rounded-xl border border-border p-3">
      <View className="flex-row-reverse items-start justify-between gap-3">
        <Text numberOfLines={2} className="flex-1 font-medium">
          {line.variant.title}
        </Text>
        <Text className="text-[12px] text-muted-foreground">{`#${faNumber(line.lineNo)}`}</Text>
      </View>
      <View className="flex-row-reverse flex-wrap gap-x-4 gap-y-1">
        {type === "COUNT" ? <CountFigures line={line} /> : <MoveFigures line={line} />}
      </View>
    </View>
  );
}

const Figure = ({ text, className }: { text: string; className?: string }) => (
  <Text className={cn("text-[13px]", className)}>{text}</Text>
);

const orNone = (quantity: string | number | null) => (quantity === null ? NONE : faNumber(Number(quantity)));

function CountFigures({
  line: { snapshotQuantity, countedQuantity, quantity },
}: {
  line: StockDocumentLine;
}) {
  const variance = Number(quantity);
  return (
    <>
      <Figure text={`سیستمی: ${orNone(snapshotQuantity)}`} className="text-muted-foreground" />
      <Figure text={`شمرده‌شده: ${orNone(countedQuantity)}`} />
      {countedQuantity === null ? null : (
        <Figure
          text={`مغایرت: ${signedNumber(variance)}`}
          className={cn("font-medium", variance < 0 && "text-danger-text", variance > 0 && "text-link")}
        />
      )}
    </>
  );
}

function MoveFigures({ line: { quantity, targetVariant } }: { line: StockDocumentLine }) {
  const moved = Number(quantity);
  return (
    <>
      <Figure
        text={`${moved < 0 ? "خروج" : "ورود"}: ${faNumber(Math.abs(moved))}`}
        className={moved < 0 ? "text-danger-text" : undefined}
      />
      {targetVariant ? (
        <Text numberOfLines={1} className="shrink text-[13px]">
          {`به: ${targetVariant.attributes ?? targetVariant.title}`}
        </Text>
      ) : null}
    </>
  );
}
