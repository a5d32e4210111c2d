/*
 * Draws the card at the top of an entry from the loaded record alone, without a request. Optional
 * parts are worked out before the markup, and a part that comes out empty is left out together
 * with its spacing. The reversal note at the bottom decides for itself whether it appears, and is
 * the one part that navigates.
 */
import { useRouter } from "expo-router";
import Undo2 from "lucide-react-native/icons/undo-2";
import { Pressable, View } from "react-native";
import type { JournalEntry } from "@/domain/accounting/ledger-records";
import { formatJalaliLabel, toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../../core/routes";
import { AccountingTagChip, JournalStatusChip } from "../../chips";
import { journalSourceLabel } from "../journal-labels";

export function EntrySummary({ entry }: { entry: JournalEntry }) {
  // The debit side stands for the entry's total; in a balanced entry the credit side is the same
  // amount.
  const { status, displayStatus, source, totalDebit } = entry;
  // A description of only spaces becomes an empty string here, so it leaves no blank bold line.
  const description = entry.description?.trim();
  const facts = factsOf(entry);
  return (
    <View className="mx-4 gap-3 rounded-2xl border border-border bg-surface p-4">
      <View className="gap-0.5">
        <Text className="text-[13px] text-muted-foreground">{formatJalaliLabel(entry.effectiveDate)}</Text>
        {description ? <Text className="font-bold text-[17px]">{toPersianNumber(description)}</Text> : null}
      </View>
      <View className="flex-row-reverse flex-wrap gap-1.5">
        <JournalStatusChip status={status} displayStatus={displayStatus} />
        <AccountingTagChip label={journalSourceLabel(entry)} />
        {source?.originLabel ? <AccountingTagChip label={source.originLabel} /> : null}
      </View>
      {facts ? <Text className="text-[12px] text-muted-foreground">{facts}</Text> : null}
      <View className="flex-row-reverse items-center justify-between gap-3 border-separator border-t pt-3">
        <Text className="text-[13px] text-muted-foreground">جمع سند</Text>
        <Amount value={totalDebit} size="lg" tone="plain" align="left" />
      </View>
      <ReversalNote entry={entry} />
    </View>
  );
}

/**
 * Joins the facts that exist, so a missing one leaves no stray separator. With a period and legal
 * number 12 but no reference, the result has two parts and one dot. The legal number is tested
 * against null, so 0 would still be shown, while an empty period name or reference is dropped.
 * With no facts the result is an empty string, and the card omits the line.
 */
function factsOf({ periodName, referenceNo, legalNumber }: JournalEntry): string {
  return [
    periodName && `دوره ${periodName}`,
    referenceNo && `عطف ${toPersianNumber(referenceNo)}`,
    legalNumber != null && `شمارهٔ دفتر ${toPersianNumber(legalNumber)}`,
  ]
    .filter(Boolean)
    .join(" · ");
}

type Reversal = Pick<JournalEntry, "status" | "reversesId" | "reversedById" | "reversalReason">;

/** Shown if the entry reverses another one or was itself reversed. Links to the other entry. */
function ReversalNote({ entry }: { entry: Reversal }) {
  const router = useRouter();
  const { status, reversesId, reversedById, reversalReason } = entry;
  // Either sign is enough: the status marks an entry that was reversed, `reversesId` one that
  // reverses another.
  if (status !== "REVERSED" && !reversesId) return null;
  // `reversesId` wins if both ids are set. The link text and the sentence below use the same test,
  // so all three speak of the same entry. A reversed entry without `reversedById` keeps its
  // sentence but gets no link.
  const otherId = reversesId || reversedById;
  const linkLabel = reversesId ? "دیدن سند اصلی" : "دیدن سند معکوس";
  const fact = reversesId ? "این سند، سند دیگری را معکوس کرده است." : "این سند معکوس شده است.";
  const reason = reversalReason ? ` دلیل: ${toPersianNumber(reversalReason)}` : "";
  return (
    <View className="flex-row-reverse items-start gap-2 rounded-xl bg-surface-secondary px-3 py-2.5">
      <View className="pt-0.5">
        <Icon as={Undo2} size={ICON_SIZE.sm} color="warningText" />
      </View>
      <View className="min-w-0 flex-1 items-end gap-1">
        <Text className="text-[13px]">{fact + reason}</Text>
        {otherId ? (
          <Pressable
            accessibilityRole="link"
            accessibilityLabel={linkLabel}
            hitSlop={8}
            onPress={() => router.push(FINANCE_ROUTES.journalEntry(otherId))}
            className="active:opacity-60"
          >
            <Text className="font-medium text-[13px] text-link">{linkLabel}</Text>
          </Pressable>
        ) : null}
      </View>
    </View>
  );
}
