import { cn } from "@/ui/cn";
import { Text, type TextProps } from "@/ui/text";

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
  ...props
}: TextProps & { tone?: keyof typeof TONE; children: string }) {
  return <Text {...props} className={cn(TONE[tone], className)} />;
}
