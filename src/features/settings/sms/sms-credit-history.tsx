/*
 * Shows two lists from separate queries: the movements of the SMS credit and the log of sent
 * messages. Each goes through the same order of states, which are loading, failure with a retry,
 * empty and cards, so one list can fail while the other is still usable. The cards turn the
 * server's codes into Persian labels through the tables and the function below.
 */
import { View } from "react-native";
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { isSmsEventKey, SMS_EVENTS } from "@/domain/sms/sms-events";
import { faNumber, PLUS } from "@/domain/text/fa-number";
import { Ltr } from "@/ui/ltr";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { SettingsCard } from "../kit/card";
import { useSmsCreditTransactions, useSmsSendHistory } from "./credit-api";
import type { SmsLedgerEntry, SmsSendRecord } from "./credit-records";
import { Nothing, RetryState, Waiting } from "./credit-widgets";

/**
 * `enabled` lets the parent hold back the requests, for example until the history is on screen.
 * `canSeeCredit` also removes the credit section from the view.
 */
type SmsCreditHistoryProps = { enabled: boolean; canSeeCredit: boolean };

/** The transactions of the SMS credit, and the log of the text messages that use it. */
export function SmsCreditHistory({ enabled, canSeeCredit }: SmsCreditHistoryProps) {
  // Hooks must run on every render, so the permission is passed in as a condition of the query
  // instead of being tested around the call. Without it, no request for the transactions is sent.
  const ledger = useSmsCreditTransactions(enabled && canSeeCredit);
  const sends = useSmsSendHistory(enabled && canSeeCredit);
  return (
    <>
      {canSeeCredit ? (
        <>
          <Text className="font-bold text-[15px]">گردش اعتبار پیامک</Text>
          {ledger.isLoading ? (
            <Waiting />
          ) : !ledger.data ? (
            <RetryState message="دریافت گردش اعتبار انجام نشد" onRetry={() => void ledger.refetch()} />
          ) : ledger.data.items.length === 0 ? (
            <Nothing text="گردش اعتباری ثبت نشده است." />
          ) : (
            ledger.data.items.map((entry) => <LedgerCard key={entry.id} entry={entry} />)
          )}
        </>
      ) : null}
      <Text className="mt-2 font-bold text-[15px]">تاریخچه ارسال پیامک</Text>
      {sends.isLoading ? (
        <Waiting />
      ) : !sends.data ? (
        <RetryState message="دریافت تاریخچه ارسال انجام نشد" onRetry={() => void sends.refetch()} />
      ) : sends.data.length === 0 ? (
        <Nothing text="هنوز پیامکی ارسال نشده است." />
      ) : (
        sends.data.map((send) => <SendCard key={send.id} send={send} />)
      )}
    </>
  );
}

/**
 * Keyed by the entry's `type`. The label tells the cause of a movement; its direction comes from
 * the sign of `delta`.
 */
const ENTRY_LABELS: Partial<Record<string, string>> = {
  GRANT: "اعتبار هدیه",
  PURCHASE: "خرید اعتبار",
  USAGE: "مصرف پیامک",
  REFUND: "بازگشت اعتبار",
  ADJUSTMENT: "اصلاح اعتبار",
};

/**
 * A delta of 500 gets a plus sign and the incoming colour, and -3 gets the outgoing colour and no
 * added sign. Zero takes the incoming colour without a plus. The balance is the server's own
 * figure after the entry, not a sum made here, so the cards stay right although the list is
 * limited to 100 entries.
 */
function LedgerCard({ entry: { type, delta, balanceAfter, createdAt } }: { entry: SmsLedgerEntry }) {
  const { moneyIn, moneyOut } = useTheme().colors;
  return (
    <SettingsCard className="gap-1">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="font-medium">{ENTRY_LABELS[type]}</Text>
        <Text className="font-num-medium" style={{ color: delta < 0 ? moneyOut : moneyIn }}>
          {`${delta > 0 ? PLUS : ""}${faNumber(delta)} پیامک`}
        </Text>
      </View>
      <Text className="font-num text-[13px] text-muted-foreground">{`مانده: ${faNumber(balanceAfter)} پیامک`}</Text>
      <Text className="font-num text-[12px] text-muted-foreground">{formatJalaliDateTime(createdAt)}</Text>
    </SettingsCard>
  );
}

/**
 * The two SKIPPED codes keep a lack of credit apart from a switched-off event, which call for
 * different action by the shop. PENDING is worded as an unknown result, and a code that is not
 * listed gets a similar text from the fallback in SendCard.
 */
const SEND_STATUS_LABELS: Partial<Record<string, string>> = {
  SENT: "ارسال شد",
  REJECTED: "ارسال ناموفق",
  SKIPPED_NO_CREDIT: "اعتبار ناکافی",
  SKIPPED_DISABLED: "غیرفعال",
  PENDING: "وضعیت ارسال نامشخص",
};

/**
 * The login code has its own title and is tested before the table of events. The guard then makes
 * sure that `event` is a key of SMS_EVENTS before it is used as an index, and other events get a
 * general title, so an event that the app doesn't know still has a heading.
 */
function titleOfSend(event: string): string {
  if (event === "customer_login_otp") return "ورود مشتری به فروشگاه";
  return isSmsEventKey(event) ? SMS_EVENTS[event].title : "پیامک فروشگاه";
}

/**
 * The recipient goes inside Ltr so that the number keeps its left-to-right order within the
 * Persian layout.
 */
function SendCard({ send }: { send: SmsSendRecord }) {
  return (
    <SettingsCard className="gap-1">
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="min-w-0 flex-1 font-medium">
          {`${titleOfSend(send.event)} · ${SEND_STATUS_LABELS[send.status] ?? "وضعیت نامشخص"}`}
        </Text>
        <Text className="font-num text-[13px] text-muted-foreground">{`${faNumber(send.segments)} پیامک`}</Text>
      </View>
      <Ltr className="font-num text-[13px]">{send.recipient}</Ltr>
      <Text className="rounded-xl bg-surface-secondary p-3 font-num text-[13px]">{send.message}</Text>
      <Text className="font-num text-[12px] text-muted-foreground">
        {formatJalaliDateTime(send.createdAt)}
      </Text>
    </SettingsCard>
  );
}
