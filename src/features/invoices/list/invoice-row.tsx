/*
 * Draws one invoice as a pressable list row: a status tile, a title with the amount, and a line of
 * facts below. The row keeps no state; the caller passes the record, the price formatter and the
 * press handler. One list of facts feeds both the visible second line and the value for screen
 * readers, so the two stay in step.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { buyerDisplayName } from "@/domain/invoices/buyer";
import { INVOICE_PAYMENT_TYPE_LABELS, INVOICE_STATUS_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord, InvoiceStatus } from "@/domain/invoices/records";
import { Money } from "@/money/money";
import type { usePriceFormatter } from "@/money/price-formatter";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { type RecordStatus, StatusIconTile } from "@/ui/list/status-icon-tile";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { invoiceTitle } from "../invoice-title";

/**
 * `Record` makes the compiler demand a tile for each status of the type; ISSUED, for instance,
 * gives "confirmed". A value outside the type at run time finds no entry, and the row then falls
 * back to "inactive".
 */
const TILES: Record<InvoiceStatus, RecordStatus> = {
  DRAFT: "draft",
  ISSUED: "confirmed",
  CANCELLED: "cancelled",
};

type InvoiceRowProps = {
  invoice: InvoiceRecord;
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
  onPress: () => void;
};

export function InvoiceRow({ invoice, formatPrice, onPress }: InvoiceRowProps) {
  const { id, status, paymentType, formattedNumber, issueDate, total } = invoice;
  // The order here is the order shown: date, payment type, buyer. The visible line drops empty
  // entries before joining, so a missing buyer name leaves no stray " · " at its end, while
  // `spokenValue` receives the entries unfiltered.
  const facts = [
    formatJalali(issueDate),
    INVOICE_PAYMENT_TYPE_LABELS[paymentType],
    buyerDisplayName(invoice),
  ];
  // The spoken label uses the id when the invoice has no formatted number, so that two such rows
  // can still be told apart.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`فاکتور ${formattedNumber || id}، ${INVOICE_STATUS_LABELS[status] ?? "نامشخص"}`}
      accessibilityValue={spokenValue("", formatPrice(total), ...facts)}
      onPress={withImpact(onPress)}
      className="flex-row-reverse items-center gap-3 px-3 py-3 active:bg-surface-secondary"
    >
      <StatusIconTile status={TILES[status] ?? "inactive"} size={44} radius={12} />
      <View className="min-w-0 flex-1 gap-0.5">
        {/* If the number and the amount do not fit on one line, the amount wraps, so that neither is cut off. */}
        <View className="flex-row-reverse flex-wrap items-center gap-x-2">
          <Text numberOfLines={1} className="max-w-full font-num-medium">
            {invoiceTitle(invoice)}
          </Text>
          <Money tone="in" className="mr-auto font-num-bold text-[13px] text-left">
            {formatPrice(total)}
          </Money>
        </View>
        <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
          {facts.filter(Boolean).join(" · ")}
        </Text>
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}

/** The separator between two rows. It starts where their text does. */
export const RowLine = () => <View className="mr-[68px] h-px bg-separator" />;
