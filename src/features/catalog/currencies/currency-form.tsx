/*
 * Lets the user fill in a currency, either from nothing or from an existing record. The fields
 * hold the text exactly as typed, and a cleaned copy is worked out from them on each render. That
 * copy feeds the checks, the preview tile and the save, while the raw text decides whether the
 * form counts as changed. The caller supplies the actual saving through `onSave`.
 */
import { useState } from "react";
import { View } from "react-native";
import { isCurrencyCode, normalizeCurrencyCode } from "@/domain/money/currency";
import { type Currency, type CurrencyInput, currencyKeys } from "@/records/currencies";
import { FormCard } from "@/ui/form/form-card";
import { FormField } from "@/ui/form/form-field";
import { FormFrame } from "@/ui/form/form-frame";
import { FormSelect } from "@/ui/form/form-select";
import { CURRENCY_TYPES } from "./currency-types";
import { SymbolTile } from "./symbol-tile";

/**
 * A new currency starts as "FIAT", so the type is never blank and needs no check of its own among
 * the problems below.
 */
const EMPTY: CurrencyInput = { name: "", code: "", symbol: "", type: "FIAT" };

type CurrencyFormProps = {
  /** The currency to edit; omitted for a new one. */
  initialData?: Currency;
  onSave: (input: CurrencyInput) => Promise<unknown>;
};

export function CurrencyForm({ initialData, onSave }: CurrencyFormProps) {
  // The states below take these values on the first render only. To show another record, the form
  // must be mounted again, for example with a new `key`.
  const initial = initialData ?? EMPTY;
  const [name, setName] = useState(initial.name);
  const [code, setCode] = useState(initial.code);
  const [symbol, setSymbol] = useState(initial.symbol);
  const [type, setType] = useState(initial.type);
  // A name of spaces only becomes empty here and is reported as missing, although the raw field
  // still counts as changed.
  const input = { name: name.trim(), code: normalizeCurrencyCode(code), symbol: symbol.trim(), type };

  // `problem` is the message for the first empty field in the order name, code, symbol, or false
  // when all three are filled.
  return (
    <FormFrame
      title={initialData ? "ویرایش ارز" : "ارز جدید"}
      closeLabel="بستن فرم ارز"
      saveLabel="ذخیره ارز"
      isChanged={
        name !== initial.name || code !== initial.code || symbol !== initial.symbol || type !== initial.type
      }
      leaveText="آیا می‌خواهید بدون ذخیره خارج شوید؟"
      problem={
        (!input.name && "لطفاً نام ارز را وارد کنید") ||
        (!input.code && "لطفاً کد ارز را وارد کنید") ||
        (!input.symbol && "لطفاً نماد ارز را وارد کنید")
      }
      save={() => onSave(input)}
      listsKey={currencyKeys.lists()}
      failureLog="Form save error:"
    >
      <View className="my-2 items-center">
        <SymbolTile symbol={input.symbol} />
      </View>
      <FormCard>
        <FormField
          label="نام ارز"
          required
          placeholder="مثال: دلار آمریکا"
          value={name}
          onChangeText={setName}
        />
        <FormField
          label="کد ارز"
          required
          script="latin"
          placeholder="USD"
          hint="سه حرف لاتین"
          // Only a warning, since the server decides which codes it accepts. But the app cannot convert prices in a
          // currency whose code is not three Latin letters.
          error={input.code && !isCurrencyCode(input.code) ? "کد ارز باید سه حرف لاتین باشد" : undefined}
          autoCapitalize="characters"
          autoCorrect={false}
          value={code}
          onChangeText={setCode}
        />
        <FormField
          label="نماد ارز"
          required
          placeholder="مثال: $"
          hint="بعد از مبلغ نوشته می‌شود"
          value={symbol}
          onChangeText={setSymbol}
        />
        <FormSelect label="نوع ارز" required options={CURRENCY_TYPES} value={type} onChange={setType} />
      </FormCard>
    </FormFrame>
  );
}
