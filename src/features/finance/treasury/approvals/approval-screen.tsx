/*
 * Shows one approval request, found by the id in the route. `FinanceRecordScreen` receives the
 * request query and the approver count, and passes the loaded request to the summary card, the
 * decision buttons and the details. The count is read once here and handed down, so the screen and
 * the buttons work from the same result. The details also load account names and can link to the
 * document that belongs to the request.
 */
import { type Href, useLocalSearchParams, useRouter } from "expo-router";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { View } from "react-native";
import type { ApprovalRequest } from "@/domain/accounting/records";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";
import { FINANCE_ROUTES } from "../../core/routes";
import { type ApprovalTarget, approvalFacts, approvalTarget } from "../../documents/approval-texts";
import { DetailList } from "../../kit/detail-list";
import { FinanceRecordScreen } from "../../kit/record-screen";
import { FinanceSection } from "../../kit/section";
import { ApprovalStatusChip } from "../../kit/status-chip";
import { useMoneyAccounts } from "../accounts/api";
import { useApproval, useApprovalCount } from "./api";
import { ApprovalDecision } from "./approval-decision";

export function ApprovalScreen() {
  const { approvalId } = useLocalSearchParams<{ approvalId: string }>();
  const query = useApproval(approvalId);
  const count = useApprovalCount();
  return (
    <FinanceRecordScreen
      query={query}
      others={[count]}
      title="درخواست تأیید"
      icon={ShieldCheck}
      fallbackHref={FINANCE_ROUTES.approvals}
    >
      {(request) => (
        <>
          <Hero request={request} />
          <ApprovalDecision request={request} count={count} />
          <Details request={request} />
        </>
      )}
    </FinanceRecordScreen>
  );
}

type RequestProps = { request: ApprovalRequest };

function Hero({ request: { summary, amount, status, statusLabel } }: RequestProps) {
  return (
    <View className="mx-4 gap-2 rounded-2xl border border-border bg-surface p-4">
      <Text numberOfLines={3} className="text-[13px] text-muted-foreground">
        {toPersianNumber(summary)}
      </Text>
      <Amount value={amount} tone="plain" size="hero" />
      <View className="flex-row-reverse">
        <ApprovalStatusChip status={status} label={statusLabel} />
      </View>
    </View>
  );
}

/**
 * The record type demands an entry for each target kind, so a kind added to `ApprovalTarget` fails
 * type checking until it has a route here.
 */
const TARGET_PATHS: Record<ApprovalTarget["kind"], (id: string) => string> = {
  voucher: FINANCE_ROUTES.voucher,
  expense: FINANCE_ROUTES.expense,
  transfer: FINANCE_ROUTES.transfer,
  journal: FINANCE_ROUTES.journalEntry,
};

function Details({ request }: RequestProps) {
  const router = useRouter();
  // The accounts are needed only to turn ids into names, so a request without account ids does not
  // load them.
  const { accounts } = useMoneyAccounts({ enabled: request.financialAccountIds.length > 0 });
  // Indexes the names by account id for `approvalFacts`, since the request itself carries ids in
  // `financialAccountIds`.
  const names = new Map(accounts.map(({ id, name }) => [id, name]));
  // This can be empty, and then the document row is left out instead of being shown without a
  // link.
  const target = approvalTarget(request);
  const open = ({ kind, id }: ApprovalTarget) => router.push(TARGET_PATHS[kind](id) as Href);
  return (
    <FinanceSection title="جزئیات درخواست">
      <DetailList
        items={[
          ...approvalFacts(request, names),
          ...(target ? [{ label: "سند", value: target.label, onPress: () => open(target) }] : []),
        ]}
      />
    </FinanceSection>
  );
}
