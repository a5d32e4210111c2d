/*
 * Draws one card for each payment attempt, with its title, amount, reference, message and possible
 * actions. The rows are derived from the controller on each render, and one of them can be the
 * focus. Controller-wide state, such as a running operation, an error or a failed cleanup, is
 * shown on the focus row alone, while the other rows rely on their own data. Each row first works
 * out whether it is settled or busy, and its title, message and actions follow from that.
 */
import { ActivityIndicator, View } from "react-native";
import { TerminalPaymentError } from "@/domain/terminals/intent";
import { cn } from "@/ui/cn";
import { PhoneSettingsLink } from "@/ui/phone-settings";
import { useSaidAloud } from "@/ui/screen-reader";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { tm } from "../kit/messages";
import { terminalStateLabel } from "../kit/state-labels";
import { terminalErrorMessage } from "../kit/terminal-error-message";
import { PaymentAction } from "./payment-action";
import type { TerminalPaymentController } from "./payment-controller";
import { focusRow, type TerminalPaymentRow, terminalPaymentRows } from "./payment-rows";
import { isTerminalPaymentFinal } from "./payment-summary";

type TerminalPaymentStatusProps = {
  terminal: TerminalPaymentController;
  formatPrice: (amount: number) => string;
  /** The amount to show until the payment attempt has been created or loaded, unless `paymentContext` has one. */
  amount?: number;
  /**
   * Set to false where the notice is already displayed elsewhere, so that it does not appear
   * twice.
   */
  showNotice?: boolean;
  /** Called when the list of attempts appears or changes its height. */
  onLayout?: () => void;
};

/** Lists the attempts to pay a sale by card, each with the actions that are possible now. */
export function TerminalPaymentStatus({
  terminal,
  formatPrice,
  amount,
  showNotice = true,
  onLayout,
}: TerminalPaymentStatusProps) {
  const rows = terminalPaymentRows(terminal, amount);
  // Rows are compared with the focus by identity below, so this has to be an element of `rows` and
  // not a copy.
  const focus = focusRow(rows, terminal.paymentContext?.attemptId);
  const notice = showNotice && terminal.notice;
  // With nothing to show, not even the container is rendered, so `onLayout` is not called either.
  if (rows.length === 0 && !notice) return null;
  return (
    <View accessibilityLiveRegion="polite" className="gap-2" onLayout={onLayout}>
      {rows.map((row) => (
        <PaymentRow
          key={row.id}
          row={row}
          isFocus={row === focus}
          terminal={terminal}
          formatPrice={formatPrice}
        />
      ))}
      {notice ? <Text className="text-[12px] text-muted-foreground">{notice}</Text> : null}
    </View>
  );
}

type PaymentRowProps = Pick<TerminalPaymentStatusProps, "terminal" | "formatPrice"> & {
  row: TerminalPaymentRow;
  /**
   * Whether the controller's current operation and errors belong to this row.
   */
  isFocus: boolean;
};

function PaymentRow({ row, isFocus, terminal, formatPrice }: PaymentRowProps) {
  const { colors } = useTheme();
  // A final state alone is not enough: if the service and this phone hold different final results,
  // the row can be final and unknown at once, and it must stay open to checking.
  const isSettled = isTerminalPaymentFinal(row.state) && !row.unknown;
  // A settled row shows no progress, even while the controller is busy with something else such as
  // cleaning up.
  const isBusy = isFocus && !isSettled && (terminal.busy || terminal.loading);
  const message = messageOf({ row, isFocus, isSettled, isBusy, terminal });
  const title = isBusy ? runningTitle(terminal) : titleOf(row);
  // Title and message form one announcement; without a message, `filter` drops the gap so that no
  // stray comma is left.
  useSaidAloud([title, message?.text].filter(Boolean).join("، "));
  return (
    <View className="gap-1.5 rounded-xl border border-border bg-surface p-3">
      <View className="flex-row-reverse items-center gap-2">
        <View className="min-w-0 flex-1 gap-0.5">
          <View className="flex-row-reverse items-center gap-2">
            {isBusy ? <ActivityIndicator size="small" color={colors.accent} /> : null}
            <Text className={cn("shrink font-medium", row.state === "SUCCEEDED" && "text-money-in")}>
              {title}
            </Text>
          </View>
          {row.amount === undefined ? null : (
            <Text className="font-num-medium text-[13px] text-muted-foreground">
              {formatPrice(row.amount)}
            </Text>
          )}
        </View>
        <RowActions row={row} isFocus={isFocus} isBusy={isBusy} terminal={terminal} />
      </View>
      {row.reference ? (
        <Text selectable className="font-num text-[12px] text-muted-foreground">
          شماره مرجع: {row.reference}
        </Text>
      ) : null}
      {message ? (
        <Text
          accessibilityRole={message.isFailure ? "alert" : undefined}
          className={cn("text-[12px]", message.isFailure ? "text-danger-text" : "text-warning-text")}
        >
          {message.text}
        </Text>
      ) : null}
      {message ? <PhoneSettingsLink text={message.text} /> : null}
    </View>
  );
}

/**
 * An undefined state means there is no bank state to name yet, so the row gets a neutral title.
 */
function titleOf({ state }: TerminalPaymentRow) {
  if (state === undefined) return "درخواست پرداخت";
  return state === "SUCCEEDED" ? "پرداخت موفق" : terminalStateLabel(state);
}

/**
 * Called only for a busy row, so the last text means that the controller is loading. Cancelling is
 * tested first because `busy` may be true at the same time.
 */
function runningTitle({ cancelling, busy }: TerminalPaymentController) {
  if (cancelling) return "در حال لغو…";
  return busy ? "در انتظار پاسخ…" : "در حال بررسی…";
}

type RowView = Pick<PaymentRowProps, "row" | "isFocus" | "terminal"> & { isBusy: boolean };

/**
 * The three actions are decided independently, so more than one can appear. Cancelling and
 * retrying the cleanup act on the payment as a whole and belong to the focus row; checking takes
 * the row's own id and is possible on any row.
 */
function RowActions({ row, isFocus, isBusy, terminal }: RowView) {
  const { busy, cancelling, canCancel } = terminal;
  // Once a card has paid, the sale's card payment cannot be cancelled as a whole. An attempt that was never sent can
  // then only be discarded by `recover`.
  const isStranded = row.state === "PREPARED" && terminal.collected > 0;
  // While cancelling, the button stays in place but disabled, even if `canCancel` has already
  // turned false.
  const isCancellable = cancelling || (canCancel && (isBusy || !isTerminalPaymentFinal(row.state)));
  return (
    <>
      {isFocus && isCancellable ? (
        <PaymentAction compact label="لغو" disabled={cancelling} onPress={() => terminal.cancel()} />
      ) : null}
      {terminal.workflowId && (row.unknown || isStranded) && !busy ? (
        <PaymentAction
          compact
          label="بررسی"
          accessibilityLabel="بررسی نتیجه پرداخت"
          onPress={() => terminal.recover(row.id)}
        />
      ) : null}
      {isFocus && terminal.cleanupError && !busy ? (
        <PaymentAction compact label="تلاش دوباره" onPress={() => terminal.settleConfirmedPayments()} />
      ) : null}
    </>
  );
}

/**
 * The order sets the priority, and only the first match is shown: failed cleanup, unknown outcome,
 * current error, then the issue stored with the row. The result is undefined if none applies, and
 * the row then has no message.
 */
function messageOf({ row, isFocus, isSettled, isBusy, terminal }: RowView & { isSettled: boolean }) {
  if (isFocus && terminal.cleanupError) {
    return { isFailure: true, text: tm.settlingFailed };
  }
  // While a check is running, the advice to check is left out. The controller's error is passed on
  // for the focus row only, since it says nothing about the others.
  if (row.unknown && !isBusy) {
    return { isFailure: false, text: unknownOutcomeText(row, isFocus ? terminal.error : null) };
  }
  // An error is not shown beside a settled result, where it would make a finished payment look
  // failed.
  if (isFocus && !isSettled && terminal.error) {
    return { isFailure: true, text: terminalErrorMessage(terminal.error) };
  }
  // The stored issue is a plain code, so it is wrapped in an `Error` to get its wording from the
  // same function as thrown errors.
  if (row.issue && !isSettled && !isBusy) {
    return { isFailure: false, text: terminalErrorMessage(new Error(row.issue)) };
  }
}

/** Returns a message that tells the user how to settle a payment whose outcome is unknown. */
function unknownOutcomeText({ issue }: TerminalPaymentRow, error: unknown) {
  // Checking again is no help with this error, so the text switches to settling by the slip.
  const cannotReportOutcome = error instanceof TerminalPaymentError && error.code === "PROFILE_UNAVAILABLE";
  const text = cannotReportOutcome ? tm.settleBySlip(tm.pending) : "نتیجه پرداخت مشخص نیست؛ بررسی کنید.";
  // A terminal or merchant number that is mistyped in the terminal's settings can cause this issue at every payment, so
  // the message asks the user to check them.
  return issue === "CORRELATION_MISMATCH" ? `${text} ${tm.identityMismatch}` : text;
}
