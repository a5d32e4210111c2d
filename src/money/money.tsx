import { cn } from "@/ui/cn";
import { Text, type TextProps } from "@/ui/text";
import { EQUAL_DIGITS } from "@/ui/theme/fonts";

const TONE = {
  in: "text-money-in",
  out: "text-money-out",
  neutral: "text-foreground",
  muted: "text-muted-foreground",
};

/** An amount that was formatted already, coloured by the direction of the money. */
export function Money({
  tone = "neutral",
  className,
  style,
  ...props
}: TextProps & { tone?: keyof typeof TONE; children: string }) {
  return <Text {...props} className={cn(TONE[tone], className)} style={[EQUAL_DIGITS, style]} />;
}
