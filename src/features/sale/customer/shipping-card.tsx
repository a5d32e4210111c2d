import { type ReactNode, useEffect } from "react";
import { View } from "react-native";
import { sanitizeNumericInput } from "@/domain/text/numeric-input";
import { mobileIn, numbersIn } from "@/domain/text/pasted";
import { MoneyField } from "@/money/money-field";
import { useCustomer } from "@/records/customers/api";
import { NUMERIC_KEYBOARD_DONE_PROPS } from "@/ui/form/numeric-keyboard";
import { TitledCard, TitledCardControl, TitledCardDivider, TitledCardField } from "../kit/titled-card";
import type { SaleShipping } from "../sale";
import { useSellFlowStore } from "../store";
import { isRecipient, recipientOf } from "./recipient";

type TextField = Exclude<keyof SaleShipping, "shippingCost">;

const POSTAL_CODE_LENGTH = 10;

/** The recipient, address and shipping cost of an online order. */
export function ShippingCard() {
  const shipping = useSellFlowStore((sale) => sale.shipping);
  const setShipping = useSellFlowStore((sale) => sale.setShipping);
  const setShippingField = useSellFlowStore((sale) => sale.setShippingField);
  const { data: customer } = useCustomer(useSellFlowStore((sale) => sale.customerId));
  useEffect(() => {
    // If a submission got no reply, the sale may already be recorded, and a retry must send it unchanged. So do not
    // fill in the recipient in this case.
    if (customer && !useSellFlowStore.getState().unanswered)
      setShipping((now) => (isRecipient(now) ? { ...now, ...recipientOf(customer) } : now));
  }, [customer, setShipping]);
  const fieldOf = (field: TextField, clean = (text: string) => text) => ({
    value: shipping[field],
    onChangeText: (text: string) => setShippingField(field, clean(text)),
  });
  return (
    <TitledCard title="ارسال">
      <Pair>
        <TitledCardField label="نام گیرنده" {...fieldOf("shippingFirstName")} />
        <TitledCardField label="نام خانوادگی گیرنده" {...fieldOf("shippingLastName")} />
      </Pair>
      <TitledCardDivider />
      <Pair>
        <TitledCardField label="استان" {...fieldOf("shippingState")} />
        <TitledCardField label="شهر" {...fieldOf("shippingCity")} />
      </Pair>
      <TitledCardDivider />
      <TitledCardField label="نشانی" multiline {...fieldOf("shippingAddress")} />
      <TitledCardDivider />
      <Pair>
        <TitledCardField
          label="کد پستی"
          ltr
          {...fieldOf("shippingPostalCode", (text) => {
            const digits = sanitizeNumericInput(text);
            // Keep the old value if the input is too long: cutting it off would silently drop its last digits.
            const typed = digits.length > POSTAL_CODE_LENGTH ? shipping.shippingPostalCode : digits;
            const codes = numbersIn(text, POSTAL_CODE_LENGTH);
            return codes.length === 1 ? codes[0] : typed;
          })}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
        />
        <TitledCardField
          label="موبایل گیرنده"
          ltr
          {...fieldOf("shippingMobile", mobileIn)}
          {...NUMERIC_KEYBOARD_DONE_PROPS}
          keyboardType="phone-pad"
        />
      </Pair>
      <TitledCardDivider />
      <TitledCardControl label="هزینه ارسال">
        {/* Compensates for the horizontal padding of the money field. */}
        <View className="-mx-3">
          <MoneyField
            accessibilityLabel="هزینه ارسال"
            value={shipping.shippingCost}
            onChangeValue={(cost) => setShippingField("shippingCost", cost)}
            placeholder="۰"
          />
        </View>
      </TitledCardControl>
    </TitledCard>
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
