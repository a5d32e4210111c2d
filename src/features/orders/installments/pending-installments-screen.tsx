/*
 * Shows the installment requests that await a decision, with their count and the sum of their
 * financed amounts in the header. One query feeds both the header and the list. A button on a card
 * stores that card's request in approval or rejection, which mounts the matching sheet with the
 * ids and amounts it needs. The sheets report back through onOpenChange, which changes only
 * isOpen. Permissions decide which handlers a card receives.
 */
import { useRouter } from "expo-router";
import CalendarClock from "lucide-react-native/icons/calendar-clock";
import { useState } from "react";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { sumOf } from "@/domain/money/reckon";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { withSelection } from "@/ui/haptic";
import { MoneyList } from "../money-list";
import { MoneyScreenHeader } from "../money-screen-header";
import { type PendingInstallmentRequest, usePendingInstallmentRequests } from "./api";
import { InstallmentApproveSheet } from "./installment-approve-sheet";
import { InstallmentRejectSheet } from "./installment-reject-sheet";
import { InstallmentRequestCard } from "./installment-request-card";

/**
 * The request and the open flag are separate so that closing can change one and leave the other.
 * The state is null until the first press, and no sheet is mounted until then.
 */
type Decision = { request: PendingInstallmentRequest; isOpen: boolean };

/** Lists buyers of the online shop who have asked to pay in installments. Staff approve or reject their requests. */
export function PendingInstallmentsScreen() {
  const router = useRouter();
  const list = usePendingInstallmentRequests();
  const { formatPrice, businessCurrencyCode } = usePriceFormatter();
  const { methods } = useAvailablePaymentMethods();
  const { can, unknown } = usePermissions();
  // Both keep their request after the sheet is closed, because it stays visible while the sheet slides away.
  const [approval, setApproval] = useState<Decision | null>(null);
  // onOpenChange builds on the last state and leaves null as null, so it cannot produce a Decision
  // without a request. Pressing the button on another card replaces the whole object, request
  // included.
  const [rejection, setRejection] = useState<Decision | null>(null);
  // Before the first reply this is an empty array, so the header leaves out its summary instead of
  // showing a count of zero.
  const requests = list.data ?? [];
  const financed = sumOf(requests.map(({ financedAmount }) => financedAmount));
  // While the permissions are unknown the buttons are offered, so they do not depend on the
  // permissions having loaded.
  const mayManage = unknown || can("installments.manage");
  // Rejecting takes two permissions: a user with installments.manage but without orders.cancel can
  // approve a request but gets no reject button.
  const mayReject = unknown || (can("installments.manage") && can("orders.cancel"));
  return (
    <View className="flex-1 bg-background">
      <MoneyScreenHeader
        title={INSTALLMENT_SALE_LABELS.pendingRequests}
        summary={
          requests.length > 0
            ? `${faNumber(requests.length)} درخواست · مبلغ اقساطی ${formatPrice(financed)}`
            : undefined
        }
      />
      <MoneyList
        query={list}
        rows={requests}
        keyOf={({ orderId }) => String(orderId)}
        renderRow={(request) => (
          <InstallmentRequestCard
            request={request}
            formatPrice={formatPrice}
            onOpen={withSelection(() => router.push(`/orders/${request.orderId}`))}
            onApprove={mayManage ? () => setApproval({ request, isOpen: true }) : undefined}
            onReject={mayReject ? () => setRejection({ request, isOpen: true }) : undefined}
          />
        )}
        empty={{
          icon: CalendarClock,
          title: "درخواست اقساطی در انتظار تأیید نیست.",
          message: "درخواست‌های خرید اقساطی فروشگاه آنلاین تا تأیید یا رد اینجا می‌آیند.",
        }}
      />
      {approval ? (
        <InstallmentApproveSheet
          isOpen={approval.isOpen}
          onOpenChange={(isOpen) => setApproval((last) => last && { ...last, isOpen })}
          orderId={approval.request.orderId}
          termsId={approval.request.terms?.id ?? null}
          customerId={approval.request.customer?.id ?? null}
          customerName={approval.request.customer?.name ?? "مشتری"}
          total={approval.request.total}
          downPayment={approval.request.downPayment}
          installmentCount={approval.request.installmentCount}
          formatPrice={formatPrice}
        />
      ) : null}
      {rejection ? (
        <InstallmentRejectSheet
          isOpen={rejection.isOpen}
          onOpenChange={(isOpen) => setRejection((last) => last && { ...last, isOpen })}
          orderId={rejection.request.orderId}
          methods={methods}
          formatPrice={formatPrice}
          currencyCode={businessCurrencyCode}
        />
      ) : null}
    </View>
  );
}
