/*
 * Lists the cheques that fall due this week on the finance start page. `DueChequesSection` draws
 * the heading with the total count and the link to all cheques, while `DueCheques` fills the body
 * with a loading, error, empty or list state. Both read the same query result, which the parent
 * passes in.
 */
import { useRouter } from "expo-router";
import ReceiptText from "lucide-react-native/icons/receipt-text";
import { isForbidden } from "@/core/http/reply";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { FINANCE_ROUTES } from "../core/routes";
import { FinanceLoading } from "../kit/finance-loading";
import { FinanceInlineRetry, hasFailed } from "../kit/inline-retry";
import { FinanceListRow } from "../kit/list-row";
import { FinanceCardGroup, FinanceSection } from "../kit/section";
import { ChequeDueChip } from "../treasury/cheques/cheque-chips";
import { chequeIdentityLine } from "../treasury/cheques/cheque-identity";
import { QuietCard } from "./quiet-card";
import type { FinanceHome } from "./use-finance-home";

export function DueChequesSection({ due }: { due: FinanceHome["cheques"] }) {
  const router = useRouter();
  // A user who is refused this data sees no section at all, rather than an error with a retry
  // button.
  if (isForbidden(due.error)) return null;
  return (
    <FinanceSection
      title="چک‌های سررسید این هفته"
      subtitle={due.total > 0 ? `${toPersianNumber(due.total)} فقره` : undefined}
      onActionPress={() => router.push(FINANCE_ROUTES.cheques)}
    >
      <DueCheques due={due} />
    </FinanceSection>
  );
}

function DueCheques({ due }: { due: FinanceHome["cheques"] }) {
  const router = useRouter();
  // A query can be pending and count as failed at once. The second test lets that case go on to
  // the retry panel instead of showing the loading rows.
  if (due.isPending && !hasFailed(due)) return <FinanceLoading rows={2} />;
  // The error matters only when there is nothing to show: cheques that are already loaded stay
  // visible even if `hasFailed` is true.
  if (due.cheques.length === 0) {
    return hasFailed(due) ? (
      <FinanceInlineRetry query={due} className="mx-4" />
    ) : (
      <QuietCard text="این هفته چکی سررسید نمی‌شود." />
    );
  }
  // Only the first three appear, in the order received, while the subtitle counts them all. With a
  // total of 7, the heading says seven, three rows follow, and the last has no separator.
  const shown = due.cheques.slice(0, 3);
  return (
    <FinanceCardGroup>
      {shown.map((cheque, index) => (
        <FinanceListRow
          key={cheque.id}
          title={cheque.party.displayName}
          subtitle={chequeIdentityLine(cheque)}
          meta={<ChequeDueChip daysToDue={cheque.daysToDue} />}
          leadingIcon={ReceiptText}
          amount={cheque.amount}
          amountTone={cheque.direction === "RECEIVED" ? "in" : "out"}
          separator={index < shown.length - 1}
          onPress={() => router.push(FINANCE_ROUTES.cheque(cheque.id))}
        />
      ))}
    </FinanceCardGroup>
  );
}
