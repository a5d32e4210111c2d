import type { ReactNode } from "react";
import { View } from "react-native";
import { MoneyField } from "@/money/money-field";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { FormCard, FormCardControl, FormCardDivider, FormCardField } from "../kit/form-card";
import type { SaleShipping } from "../sale";
import { useSellFlowStore } from "../store";

type TextField = Exclude<keyof SaleShipping, "shippingCost">;

/** Where an online order goes, and what sending it costs. */
export function ShippingCard() {
  const shipping = useSellFlowStore((sale) => sale.shipping);
  const setShippingField = useSellFlowStore((sale) => sale.setShippingField);
  const fieldOf = (field: TextField) => ({
    value: shipping[field],
    onChangeText: (text: string) => setShippingField(field, text),
  });
  return (
    <FormCard title="ارسال">
      <Pair>
        <FormCardField label="نام گیرنده" {...fieldOf("shippingFirstName")} />
        <FormCardField label="نام خانوادگی گیرنده" {...fieldOf("shippingLastName")} />
      </Pair>
      <FormCardDivider />
      <Pair>
        <FormCardField label="استان" {...fieldOf("shippingState")} />
        <FormCardField label="شهر" {...fieldOf("shippingCity")} />
      </Pair>
      <FormCardDivider />
      <FormCardField label="نشانی" multiline {...fieldOf("shippingAddress")} />
      <FormCardDivider />
      <Pair>
        <FormCardField
          label="کد پستی"
          ltr
          maxLength={10}
          {...fieldOf("shippingPostalCode")}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
        />
        <FormCardField
          label="موبایل گیرنده"
          ltr
          {...fieldOf("shippingMobile")}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          keyboardType="phone-pad"
        />
      </Pair>
      <FormCardDivider />
      <FormCardControl label="هزینه ارسال">
        {/* The money field brings its own space at the sides. */}
        <View className="-mx-3">
          <MoneyField
            accessibilityLabel="هزینه ارسال"
            value={shipping.shippingCost}
            onChangeValue={(cost) => setShippingField("shippingCost", cost)}
            placeholder="۰"
          />
        </View>
      </FormCardControl>
    </FormCard>
  );
}

/** Two short fields side by side. */
function Pair({ children: [first, second] }: { children: [ReactNode, ReactNode] }) {
  return (
    <View className="flex-row-reverse">
      <View className="min-w-0 flex-1">{first}</View>
      <View className="my-3 w-px bg-border" />
      <View className="min-w-0 flex-1">{second}</View>
    </View>
  );
}
