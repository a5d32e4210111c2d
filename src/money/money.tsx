import { cn } from "@/ui/cn";
import { Text, type TextProps } from "@/ui/text";

const TONE = {
  in: "text-money-in",
  out: "text-money-out",
  neutral: "text-foreground",
  muted: "text-muted-foreground",
};

/** An already formatted amount, in the colour of its `tone`. */
export function Money({
  tone = "neutral",
  className,
  ...props
}: TextProps & { tone?: keyof typeof TONE; children: string }) {
  return <Text {...props} className={cn(TONE[tone], className)} />;
}
