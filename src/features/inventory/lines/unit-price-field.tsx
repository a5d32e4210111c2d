import type { ComponentProps } from "react";
import { plainDecimal } from "@/domain/inventory/line-quantity";
import { BoxedMoneyField } from "@/money/boxed-money-field";
import { refuseCode } from "./refuse-code";

type UnitPriceFieldProps = Omit<
  ComponentProps<typeof BoxedMoneyField>,
  "value" | "allowZero" | "onChangeValue" | "onClear"
> & { value: number | null; onChangeText: (unitPrice: string) => void };

/** The cost of one unit. The line stores it as text, because an empty cost is not the same as 0. */
export function UnitPriceField({ onChangeText, ...field }: UnitPriceFieldProps) {
  return (
    <BoxedMoneyField
      {...field}
      onCode={refuseCode}
      allowZero
      onChangeValue={(price) => onChangeText(plainDecimal(price))}
      onClear={() => onChangeText("")}
    />
  );
}
