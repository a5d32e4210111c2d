import { AlertLine } from "@/ui/alert-line";
import { TextLink } from "@/ui/text-link";
import { FormCard, FormCardDivider, FormCardRow } from "../../kit/form-card";
import { useSharedSalePricing } from "../../sale-pricing-context";

/** The service has not priced the sale: it cannot be recorded before it has. */
export function PriceFailureCard() {
  const { previewError, isValidating, requestPreview } = useSharedSalePricing();
  return (
    <FormCard title="قیمت نهایی">
      <FormCardRow>
        <AlertLine text={previewError ?? "قیمت نهایی محاسبه نشد؛ تا دوباره بررسی نشود سفارش ثبت نمی‌شود."} />
      </FormCardRow>
      <FormCardDivider />
      <TextLink
        label={isValidating ? "در حال بررسی…" : "بررسی دوباره قیمت‌ها"}
        accessibilityLabel="بررسی دوباره قیمت نهایی"
        onPress={() => void requestPreview()}
      />
    </FormCard>
  );
}
