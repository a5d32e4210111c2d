import Undo2 from "lucide-react-native/icons/undo-2";
import { StyleSheet, View } from "react-native";
import type { ChequeEvent, ChequeRecord } from "@/domain/accounting/records";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { Notice } from "../../kit/notice";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";

/** Shows a cheque's steps, the latest first. If the latest can be reverted, a notice says where to do that. */
export function ChequeHistory({ cheque: { events = [], revert } }: { cheque: ChequeRecord }) {
  const latestFirst = [...events].reverse();
  return (
    <>
      {events.length > 0 ? (
        <FinanceSection title="سابقه" subtitle={`${toPersianNumber(events.length)} مرحله`}>
          <FinanceCardGroup>
            {latestFirst.map((event, index) => (
              <Step key={event.id} event={event} separator={index < events.length - 1} />
            ))}
          </FinanceCardGroup>
        </FinanceSection>
      ) : null}
      {revert?.allowed ? (
        <View className="px-4">
          <Notice
            icon={Undo2}
            text={`اگر «${revert.step || "آخرین مرحله"}» اشتباه ثبت شده، از پنل مدیریت فروشگاه آن را برگردانید.`}
          />
        </View>
      ) : null}
    </>
  );
}

function Step({ event, separator }: { event: ChequeEvent; separator: boolean }) {
  const { title, eventDate, account, counterparty, reason, postingError, reverted, isRevert } = event;
  const tag = reverted ? "برگردانده شد" : isRevert ? "برگشت مرحله" : null;
  const where = [formatJalaliLabel(eventDate), account?.name, counterparty?.displayName];
  return (
    <View className={cn("gap-0.5 px-4 py-3", separator && "border-separator")} style={separator && HAIRLINE}>
      <View className="flex-row-reverse items-center gap-2">
        <Text className={cn("shrink font-medium", reverted && "text-muted-foreground line-through")}>
          {title}
        </Text>
        {tag ? (
          <Text className="rounded-full bg-surface-secondary px-2 text-[11px] text-muted-foreground">
            {tag}
          </Text>
        ) : null}
      </View>
      <Text className="text-[12px] text-muted-foreground">{where.filter(Boolean).join(" · ")}</Text>
      {reason ? <Text className="text-[13px]">{`علت: ${reason}`}</Text> : null}
      {postingError ? (
        <Text className="text-[13px] text-warning-text">{`سند حسابداری صادر نشد: ${postingError}`}</Text>
      ) : null}
    </View>
  );
}

const HAIRLINE = { borderBottomWidth: StyleSheet.hairlineWidth };
