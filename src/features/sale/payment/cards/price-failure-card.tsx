import { AlertLine } from "@/ui/alert-line";
import { TextLink } from "@/ui/text-link";
import { TitledCard, TitledCardDivider, TitledCardRow } from "../../kit/titled-card";
import { useSharedSalePricing } from "../../sale-pricing-context";

/** Shown when the service could not price the sale, which cannot be recorded without its price. */
export function PriceFailureCard() {
  const { previewError, isValidating, requestPreview } = useSharedSalePricing();
  return (
    <TitledCard title="قیمت نهایی">
      <TitledCardRow>
        <AlertLine text={previewError ?? "قیمت نهایی محاسبه نشد؛ تا دوباره بررسی نشود سفارش ثبت نمی‌شود."} />
      </TitledCardRow>
      <TitledCardDivider />
      <TextLink
        label={isValidating ? "در حال بررسی…" : "بررسی دوباره قیمت‌ها"}
        accessibilityLabel="بررسی دوباره قیمت نهایی"
        onPress={() => void requestPreview()}
      />
    </TitledCard>
  );
}
