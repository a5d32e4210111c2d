/*
 * Connects the currency form to the server records: one screen creates a currency, the other loads
 * the one named in the route and updates it.
 */
import { useLocalSearchParams } from "expo-router";
import { useCreateCurrency, useCurrency, useUpdateCurrency } from "@/records/currencies";
import { RecordToEdit } from "@/ui/form/record-to-edit";
import { CurrencyForm } from "./currency-form";

export function CreateCurrency() {
  const create = useCreateCurrency();
  return <CurrencyForm onSave={create.mutateAsync} />;
}

export function EditCurrency() {
  const { currencyId } = useLocalSearchParams<{ currencyId?: string }>();
  // A missing parameter becomes NaN here, not a valid id. The record the form was filled from goes
  // along with the update as `filled`.
  const currency = useCurrency(Number.parseInt(currencyId ?? "", 10));
  const update = useUpdateCurrency();
  return (
    <RecordToEdit
      query={currency}
      title="ویرایش ارز"
      closeLabel="بستن فرم ارز"
      failedTitle="خطا در بارگذاری ارز"
    >
      {(record) => (
        <CurrencyForm
          initialData={record}
          onSave={(input) => update.mutateAsync({ filled: record, ...input })}
        />
      )}
    </RecordToEdit>
  );
}
