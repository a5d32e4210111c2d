import { cn } from "@/ui/cn";
import { Text, type TextProps } from "@/ui/text";

type PriceTextProps = Omit<TextProps, "children"> & {
  /** A formatted price, such as "۳۸۵٬۰۰۰ تومان". */
  children: string;
  unitClassName?: string;
};

/** A price with a bold number and a smaller currency label, which wraps below the number if there is no room. */
export function PriceText({ children, className, unitClassName, ...props }: PriceTextProps) {
  const [, number = children, unit = ""] = /^(.*[0-9۰-۹]\u2069?)\s([^0-9۰-۹]+)$/.exec(children) ?? [];
  return (
    <Text {...props} className={cn("font-num-bold", className)}>
      {number}
      <Text className={cn("font-normal text-[12px]", unitClassName)}>{unit && ` ${unit}`}</Text>
    </Text>
  );
}
