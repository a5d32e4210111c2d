import { useRouter } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { LockedNote } from "@/ui/locked-note";
import { InfoRow, SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { type InstallmentPlan, useInstallmentTerms, useOrderInstallmentPlan } from "../installments/api";
import type { OrderView } from "./use-order-view";
import { WarningNote } from "./warning-note";

type InstallmentCardProps = { view: OrderView; onApprove: () => void; onReject: () => void };

/** The order's installment contract, or the buyer's request for one. */
export function InstallmentCard({ view, onApprove, onReject }: InstallmentCardProps) {
  const { order, state, total, paidAmount, formatPrice, may } = view;
  const terms = useInstallmentTerms(order.installmentTermsId).data;
  return (
    <SectionCard title={INSTALLMENT_SALE_LABELS.installmentSale}>
      {terms ? <InfoRow label={INSTALLMENT_SALE_LABELS.terms} value={terms.name} /> : null}
      {order.installmentCount ? (
        <InfoRow label={INSTALLMENT_SALE_LABELS.installmentCount} value={faNumber(order.installmentCount)} />
      ) : null}
      {state === "APPROVED" ? (
        <Contract view={view} />
      ) : (
        <>
          <InfoRow label={INSTALLMENT_SALE_LABELS.downPayment} value={formatPrice(paidAmount)} />
          <InfoRow label="مبلغ اقساطی" value={formatPrice(Math.max(0, total - paidAmount))} />
        </>
      )}
      {state === "AWAITING_APPROVAL" ? (
        <>
          <Text className="text-[12px] text-muted-foreground">
            تا تأیید، پیش‌پرداخت بیعانه است و کالا برای مشتری کنار گذاشته شده است.
          </Text>
          {may("installments.manage") ? (
            <Decision onApprove={onApprove} onReject={may("orders.cancel") ? onReject : undefined} />
          ) : null}
        </>
      ) : null}
      {state === "REJECTED" && order.installmentRejectReason ? (
        <InfoRow label="دلیل رد" value={order.installmentRejectReason} />
      ) : null}
    </SectionCard>
  );
}

function Decision({ onApprove, onReject }: { onApprove: () => void; onReject?: () => void }) {
  const opening = (open: () => void) => withImpact(open);
  return (
    <View className="flex-row-reverse gap-2.5">
      {onReject ? (
        <AppButton
          variant="remove"
          label="رد درخواست"
          accessibilityLabel={INSTALLMENT_SALE_LABELS.reject}
          onPress={opening(onReject)}
          className="flex-1"
        />
      ) : null}
      <AppButton
        variant="outline"
        label="تأیید قرارداد"
        accessibilityLabel={INSTALLMENT_SALE_LABELS.approve}
        onPress={opening(onApprove)}
        className="flex-1 border-accent"
      />
    </View>
  );
}

function Contract({ view: { order, formatPrice, may } }: { view: OrderView }) {
  const isShown = may("installments.view");
  const { data: plan, isLoading } = useOrderInstallmentPlan(order, isShown);
  if (!isShown) {
    return <LockedNote text="دسترسی مشاهدهٔ اقساط ندارید؛ جزئیات قرارداد نمایش داده نمی‌شود." />;
  }
  if (!plan) {
    return (
      <Text className="text-[13px] text-muted-foreground">
        {isLoading ? "در حال دریافت قرارداد…" : "قرارداد اقساطی پیدا نشد."}
      </Text>
    );
  }
  return <Plan plan={plan} formatPrice={formatPrice} />;
}

function Plan({ plan, formatPrice }: { plan: InstallmentPlan; formatPrice: (amount: number) => string }) {
  const router = useRouter();
  const { nextDue, overdueCount } = plan;
  return (
    <>
      <InfoRow label="قرارداد" value={`شمارهٔ ${faNumber(plan.number)} · ${plan.statusLabel}`} />
      <InfoRow label={INSTALLMENT_SALE_LABELS.downPayment} value={formatPrice(plan.downPayment)} />
      <InfoRow label="جمع اقساط" value={formatPrice(plan.totalAmount)} />
      <InfoRow label="دریافت‌شده از اقساط" value={formatPrice(plan.collected)} />
      <InfoRow label="ماندهٔ اقساط" value={formatPrice(plan.remaining)} />
      {nextDue ? (
        <InfoRow
          label="قسط بعدی"
          value={`${formatJalali(nextDue.dueDate)} · ${formatPrice(nextDue.remaining)}`}
        />
      ) : null}
      {overdueCount > 0 ? <WarningNote text={`${faNumber(overdueCount)} قسط معوق است.`} /> : null}
      <Pressable
        accessibilityRole="link"
        accessibilityLabel="مشاهدهٔ قرارداد اقساطی"
        onPress={withImpact(() => router.push(`/installments/${plan.id}`))}
        className="min-h-11 flex-row-reverse items-center justify-between active:opacity-70"
      >
        <Text className="font-medium text-link">مشاهدهٔ قرارداد و دریافت قسط</Text>
        <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="link" />
      </Pressable>
    </>
  );
}
