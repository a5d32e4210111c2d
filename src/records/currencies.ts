/*
 * Binds the shared record hooks to the "currencies" path and gives them this record's types,
 * reader and success texts. The exports at the end are the hooks under their currency names.
 */
import { amount, record, text } from "@/core/http/shape";
import { recordHooks } from "./record-hooks";

export type CurrencyInput = {
  name: string;
  code: string;
  /** Shown after amounts. */
  symbol: string;
  type: "FIAT" | "CRYPTO" | "COMMODITY";
};

export type Currency = CurrencyInput & { id: number; precision: number };

const currencies = recordHooks<Currency, CurrencyInput>({
  path: "currencies",
  read: record<Currency>({ id: amount, code: text }),
  // Only the code decides, compared exactly: "USD" and "usd" are not alike, whatever their names.
  isLike: (currency, { code }) => currency.code === code,
  done: {
    create: "ارز با موفقیت ایجاد شد",
    update: "ارز با موفقیت ویرایش شد",
    delete: "ارز با موفقیت حذف شد",
  },
});

export const currencyKeys = currencies.keys;
export const useCurrencies = currencies.useList;
export const useCurrency = currencies.useOne;
export const useCreateCurrency = currencies.useCreate;
export const useUpdateCurrency = currencies.useUpdate;
export const useDeleteCurrency = currencies.useDelete;
