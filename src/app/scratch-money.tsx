/*
 * Shows the money and number fields on one page, in several variants, to try them by hand. Fields
 * are paired through shared state: an edit in one changes the value passed to its partner. The
 * amounts live only in this component, so they start afresh when it is mounted again.
 */
import { useState } from "react";
import { ScrollView } from "react-native";
import { LivePriceHint } from "@/money/live-prices";
import { Money } from "@/money/money";
import { MoneyField } from "@/money/money-field";
import { NumericField } from "@/money/numeric-field";
import { Text } from "@/ui/text";

const box = { borderWidth: 1, borderColor: "#e3e3e3", backgroundColor: "#fff", color: "#303030" };
const currencies = [
  { code: "TMN", symbol: "تومان", name: "تومان ایران", precision: 0 },
  { code: "USD", symbol: "$", name: "دلار آمریکا", precision: 2 },
];

export default function Scratch() {
  const [a, setA] = useState(12500);
  // Shared by the full and the compact currency field, as is the currency code. It starts with a
  // fraction, which fits the precision of 2 for USD but not the 0 for TMN.
  const [b, setB] = useState(12.5);
  // Starts at zero to show how a money field with a placeholder and a number field with allowZero
  // each present it.
  const [c, setC] = useState(0);
  const [code, setCode] = useState("USD");
  // Set by the first field only. The payment field edits the same amount but does not report here.
  const [bad, setBad] = useState(false);
  return (
    <ScrollView contentContainerStyle={{ padding: 16, gap: 16, paddingTop: 60 }}>
      <MoneyField
        accessibilityLabel="مبلغ"
        value={a}
        onChangeValue={setA}
        onInvalidChange={setBad}
        style={box}
        showWords
      />
      <Text>{`value ${a} bad ${bad}`}</Text>
      <MoneyField
        accessibilityLabel="ساکت"
        value={c}
        onChangeValue={setC}
        style={box}
        placeholder="مبلغ را بنویسید"
        placeholderTextColor="#999"
      />
      <Text>{`value ${c}`}</Text>
      <MoneyField
        accessibilityLabel="ارزی"
        value={b}
        onChangeValue={setB}
        style={box}
        currencies={currencies}
        currencyCode={code}
        onChangeCurrencyCode={setCode}
        showSellableHint
      />
      <MoneyField
        accessibilityLabel="فشرده"
        variant="compact"
        value={b}
        onChangeValue={setB}
        style={box}
        currencies={currencies}
        currencyCode={code}
        onChangeCurrencyCode={setCode}
      />
      <MoneyField accessibilityLabel="پرداخت" variant="payment" value={a} onChangeValue={setA} showWords />
      <NumericField
        accessibilityLabel="تعداد"
        value={c}
        onChangeValue={setC}
        allowZero
        style={{ ...box, height: 48, paddingHorizontal: 12 }}
      />
      <LivePriceHint currencyCode="USD" />
      <Money tone="in">۱۲٬۰۰۰</Money>
    </ScrollView>
  );
}
