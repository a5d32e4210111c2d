import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { StyleSheet } from "react-native";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { RowSurface } from "./row-surface";
import { FinanceCardGroup } from "./section";

export type DetailItem = {
  /** Must be unique in the list, because it is the row's React key. */
  label: string;
  value: string;
  /** True for a code or number, which reads from left to right and can be copied. */
  ltr?: boolean;
  onPress?: () => void;
};

/** The details of a document, cheque or approval request, one per row. */
export function DetailList({ items }: { items: readonly DetailItem[] }) {
  return (
    <FinanceCardGroup>
      {items.map((item, index) => (
        <DetailRow key={item.label} item={item} separator={index < items.length - 1} />
      ))}
    </FinanceCardGroup>
  );
}

function DetailRow({ item, separator }: { item: DetailItem; separator: boolean }) {
  const { label, value, ltr = false, onPress } = item;
  const Value = ltr ? Ltr : Text;
  return (
    <RowSurface
      accessibilityRole="link"
      accessibilityLabel={`${label}: ${value}`}
      pressedOpacity={0.6}
      onPress={onPress}
      className={cn("min-h-12 flex-row-reverse items-center gap-3 px-4 py-2.5", separator && "border-border")}
      style={separator && HAIRLINE}
    >
      <Text className="text-[13px] text-muted-foreground">{label}</Text>
      <Value
        selectable={ltr}
        className={cn(
          "min-w-0 flex-1 text-left",
          ltr ? "font-num-medium" : "font-medium",
          onPress && "text-link",
        )}
      >
        {value}
      </Value>
      {onPress ? <Icon as={ChevronLeft} size={ICON_SIZE.xs} color="link" /> : null}
    </RowSurface>
  );
}

const HAIRLINE = { borderBottomWidth: StyleSheet.hairlineWidth };
