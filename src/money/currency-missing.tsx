import { Text } from "@/ui/text";
import { useMoneyReadiness } from "./currency-settings";
import { FieldNote } from "./field-note";

/** Why a money field takes nothing: the currency of the business did not come. */
export function CurrencyMissing() {
  const { failed, retry } = useMoneyReadiness();
  if (!failed) return null;
  return (
    <FieldNote alert className="mt-1.5 text-danger">
      واحد پول کسب‌وکار دریافت نشد.{" "}
      <Text
        accessibilityRole="button"
        suppressHighlighting
        onPress={retry}
        className="font-medium text-[12px] text-accent underline"
      >
        تلاش دوباره
      </Text>
    </FieldNote>
  );
}
