import { Text } from "@/ui/text";
import { useMoneyReadiness } from "./currency-settings";
import { FieldNote } from "./field-note";

/** Explains why a money field is disabled: the business currency could not be loaded. Offers a retry. */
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
