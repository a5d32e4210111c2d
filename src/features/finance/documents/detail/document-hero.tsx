import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import Undo2 from "lucide-react-native/icons/undo-2";
import type { ReactNode } from "react";
import { View } from "react-native";
import type { AmountTone, FinanceMoneyValue } from "@/domain/accounting/money-values";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { Notice } from "../../kit/notice";
import { joined } from "../joined";

type DocumentHeroProps = {
  label: string;
  amount: FinanceMoneyValue;
  tone: AmountTone;
  /** Strikes the amount through, since a reversed document no longer counts. */
  isReversed: boolean;
  /** When and why the document was reversed, for types that have these fields. */
  reversal?: { reversedAt?: string | null; reversalReason?: string | null };
  /** `error` says why the document has no journal entry. */
  event?: { error?: string | null } | null;
  /** The chips under the amount. */
  children: ReactNode;
};

/** The card at the top of a finance document: its party or a description, its amount and status, and any notices. */
export function DocumentHero({
  label,
  amount,
  tone,
  isReversed,
  reversal,
  event,
  children,
}: DocumentHeroProps) {
  return (
    <View className="mx-4 gap-2 rounded-2xl border border-border bg-surface p-4">
      <Text numberOfLines={2} className="text-[13px] text-muted-foreground">
        {label}
      </Text>
      <View className="max-w-full self-end">
        <Amount value={amount} tone={isReversed ? "plain" : tone} size="hero" />
        {isReversed ? <View className="absolute inset-x-0 top-1/2 h-0.5 bg-foreground" /> : null}
      </View>
      <View className="flex-row-reverse flex-wrap gap-2">{children}</View>
      {isReversed && reversal ? <Notice icon={Undo2} text={reversalText(reversal)} /> : null}
      {event?.error ? (
        <Notice
          tone="warning"
          icon={TriangleAlert}
          text={`سند حسابداری صادر نشد: ${toPersianNumber(event.error)}`}
        />
      ) : null}
    </View>
  );
}

function reversalText({ reversedAt, reversalReason }: NonNullable<DocumentHeroProps["reversal"]>): string {
  const day = formatJalaliLabel(reversedAt);
  return joined(
    day ? `برگشت خورد در ${day}` : "برگشت خورد",
    reversalReason && `علت: ${toPersianNumber(reversalReason)}`,
  );
}
