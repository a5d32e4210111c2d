import type { CurrencyInput } from "@/records/currencies";

type CurrencyType = CurrencyInput["type"];

export const CURRENCY_TYPES: { value: CurrencyType; label: string }[] = [
  { value: "FIAT", label: "فیات" },
  { value: "CRYPTO", label: "رمزارز" },
  { value: "COMMODITY", label: "کالا، مانند طلا" },
];

const WORDS: Partial<Record<CurrencyType, string>> = { FIAT: "فیات", CRYPTO: "رمزارز" };

/** The type's name in the list of currencies; undefined for "COMMODITY", which the list shows untranslated. */
export const currencyTypeWord = (type: CurrencyType): string | undefined => WORDS[type];
