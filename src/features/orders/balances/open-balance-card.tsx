/*
 * Shows one open balance as a card with its customer, amounts, status and possible actions. The
 * card changes nothing itself: presses go to the callbacks in its props, which receive the row or
 * the order id. What it shows depends on the kind of document, so the header, the status line and
 * the buttons each check the row for what applies. Buttons also depend on `allowed`, apart from
 * the one for the installment plan.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import Info from "lucide-react-native/icons/info";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { memo } from "react";
import { Pressable, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { calendarDayDate, isCalendarDay } from "@/domain/orders/deposit";
import {
  completeElsewhereNote,
  isReadyForPickup,
  OPEN_BALANCE_LABELS,
  OPEN_BALANCE_TOLERANCE,
  type OpenBalanceRow,
  openBalanceActions,
  openBalanceDocumentLabel,
} from "@/domain/orders/open-balance";
import { faNumber } from "@/domain/text/fa-number";
import type { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { StatusChip } from "@/ui/list/status-chip";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Metric, Metrics } from "../metric";

export type BalanceSheetKind = "complete" | "collect" | "deposit" | "cancel";

/**
 * The card is memoized and its props are compared shallowly. The parent should therefore keep
 * `allowed`, `formatPrice` and the callbacks identical between renders, or every card renders
 * again.
 */
type OpenBalanceCardProps = {
  row: OpenBalanceRow;
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
  /** What the user has permission to do. An action is shown only if the row allows it, too. */
  allowed: Record<"complete" | "addDeposit" | "cancel" | "collect", boolean>;
  onSheet: (row: OpenBalanceRow, sheet: BalanceSheetKind) => void;
  onOpenPlan: (row: OpenBalanceRow) => void;
  onOpenOrder: (orderId: string) => void;
};

/** A document that is not fully paid, or a paid order that the customer has not picked up yet. */
export const OpenBalanceCard = memo(function OpenBalanceCard(props: OpenBalanceCardProps) {
  const { row, formatPrice, onOpenOrder } = props;
  const { colors } = useTheme();
  const money = (amount: number) => formatPrice(amount, row.currency);
  // The fee counts only if there is a next installment, because the amount in the status line
  // includes it only then. With an installment of 500 and a fee of 20, that line shows 520, and
  // the line below says that 20 of it is the fee. A missing fee becomes 0.
  const lateFee = (row.installment?.nextSeq && row.installment.nextLateFee) || 0;
  const elsewhere = completeElsewhereNote(row);
  return (
    <View testID="open-balance" className="gap-3 rounded-2xl border border-border bg-surface p-3.5">
      <Head row={row} onOpenOrder={onOpenOrder} />
      <Metrics>
        <Metric label={OPEN_BALANCE_LABELS.remaining} value={money(row.remaining)} />
        <Metric
          label={OPEN_BALANCE_LABELS.paid}
          value={money(row.paid)}
          tone={colors.moneyIn}
          strong={false}
        />
        <Metric label={OPEN_BALANCE_LABELS.total} value={money(row.total)} strong={false} />
      </Metrics>
      <View className="gap-1">
        <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-3">
          <Text numberOfLines={1} className="max-w-full font-num text-[12px] text-muted-foreground">
            {statusLine(row, money)}
          </Text>
          {row.isOverdue ? <Overdue count={row.installment?.overdueCount ?? 0} /> : null}
        </View>
        {lateFee > OPEN_BALANCE_TOLERANCE ? (
          <Text className="font-num text-[12px] text-warning-text">
            {`شامل ${money(lateFee)} جریمهٔ دیرکرد`}
          </Text>
        ) : null}
      </View>
      {elsewhere ? (
        <View className="flex-row-reverse items-start gap-1.5">
          <Icon as={Info} size={ICON_SIZE.sm} color="mutedForeground" />
          <Text className="shrink text-[12px] text-muted-foreground">{elsewhere}</Text>
        </View>
      ) : null}
      <RowActions {...props} />
    </View>
  );
});

/** The customer and the document. If it is an order that the app can open, a tap opens it. */
function Head({ row, onOpenOrder }: Pick<OpenBalanceCardProps, "row" | "onOpenOrder">) {
  // Without a deposit order this is the text "undefined", which fails the digit test below just as
  // a non-numeric id does, so neither needs a check of its own.
  const orderId = String(row.depositOrder?.salesOrderId);
  const content = (
    <>
      <StatusChip tone="accent" label={OPEN_BALANCE_LABELS.kinds[row.kind]} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="font-medium">
          {row.party?.name || "مشتری"}
        </Text>
        <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
          {openBalanceDocumentLabel(row)}
        </Text>
      </View>
    </>
  );
  // Only deposit orders have an order id. If it is not a number, the order is from a till, and the app cannot open it.
  if (!/^[0-9]+$/.test(orderId)) return <View className={HEAD}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="link"
      onPress={withImpact(() => onOpenOrder(orderId))}
      className={cn(HEAD, "active:opacity-70")}
    >
      {content}
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}

/**
 * Shared by both forms of the header, so that a card looks the same whether or not it can be
 * tapped.
 */
const HEAD = "flex-row-reverse items-center gap-2.5";

/** Returns the next installment or "ready for pickup", each with its date. If neither applies: only the due date. */
function statusLine(row: OpenBalanceRow, money: (amount: number) => string): string {
  // `null` if the due date is missing or not a calendar day. The first two results then leave the
  // date out, while the last one shows a dash.
  const day = isCalendarDay(row.dueDate) ? formatJalali(calendarDayDate(row.dueDate)) : null;
  const withDay = (text: string) => (day ? `${text} · ${day}` : text);
  const next = row.installment;
  // Comes first, so a row with a next installment never gets the pickup text. Installment 3 of 500
  // with a late fee of 20 reads as number 3 with 520, then the date if there is one.
  if (next?.nextSeq) {
    return withDay(`قسط ${faNumber(next.nextSeq)}: ${money(next.nextAmount + next.nextLateFee)}`);
  }
  if (isReadyForPickup(row)) return withDay(OPEN_BALANCE_LABELS.readyForPickup);
  return `${OPEN_BALANCE_LABELS.dueDate}: ${day ?? "—"}`;
}

/**
 * A count of 0, as for rows without installments, leaves only the word for overdue.
 */
function Overdue({ count }: { count: number }) {
  const installments = count > 0 ? `${faNumber(count)} قسط ` : "";
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Icon as={TriangleAlert} size={ICON_SIZE.xs} color="warningText" />
      <Text className="font-num-medium text-[12px] text-warning-text">
        {`${installments}${OPEN_BALANCE_LABELS.overdue}`}
      </Text>
    </View>
  );
}

/**
 * A button needs both the state of the document, from `openBalanceActions`, and the user's
 * permission. Opening the plan depends on the document alone, as `allowed` has no entry for it.
 */
function RowActions({ row, allowed, onSheet, onOpenPlan }: OpenBalanceCardProps) {
  const can = openBalanceActions(row);
  // Returns a handler instead of calling `onSheet`, which would otherwise run during rendering.
  const opening = (sheet: BalanceSheetKind) => () => onSheet(row, sheet);
  // The buttons appear in this order. Their labels serve as React keys, so no two actions shown
  // together may have the same label.
  const actions = [
    {
      isShown: can.cancel && allowed.cancel,
      label: "لغو",
      onPress: opening("cancel"),
      tone: "text-danger-text",
    },
    {
      isShown: can.addDeposit && allowed.addDeposit,
      label: OPEN_BALANCE_LABELS.addDeposit,
      onPress: opening("deposit"),
    },
    {
      isShown: can.complete && allowed.complete,
      label: OPEN_BALANCE_LABELS.complete,
      onPress: opening("complete"),
      main: true,
    },
    {
      isShown: can.collect && allowed.collect,
      label: OPEN_BALANCE_LABELS.collect,
      onPress: opening("collect"),
      main: true,
    },
    {
      isShown: can.openPlan,
      label: OPEN_BALANCE_LABELS.collectInstallment,
      onPress: () => onOpenPlan(row),
      main: true,
    },
  ].filter(({ isShown }) => isShown);
  // An empty row would still take up the card's gap at the bottom.
  if (actions.length === 0) return null;
  return (
    <View className="flex-row-reverse flex-wrap gap-2">
      {actions.map(({ isShown: _, ...action }) => (
        <RowAction key={action.label} {...action} />
      ))}
    </View>
  );
}

type RowActionProps = {
  label: string;
  onPress: () => void;
  main?: boolean;
  /** Class name for the label's colour. */
  tone?: string;
};

/**
 * `main` gives the accent look to the actions that complete or collect; cancelling and adding a
 * deposit stay plain.
 */
function RowAction({ label, onPress, main = false, tone }: RowActionProps) {
  return (
    <AppButton
      variant="outline"
      label={label}
      onPress={withImpact(onPress)}
      className={cn("grow px-3", main && "border-accent-soft bg-accent-soft")}
      labelClassName={cn("text-[13px]", main ? "text-accent-soft-foreground" : "text-foreground", tone)}
    />
  );
}
