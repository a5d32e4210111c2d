import type { ComponentProps } from "react";
import { Text as NativeText } from "react-native";
import { cn } from "./cn";

export type TextProps = ComponentProps<typeof NativeText> & { className?: string };

const RIGHT_TO_LEFT = { writingDirection: "rtl" } as const;

/**
 * Every text of the app: Persian, from the right. Size, weight and colour by class; the weight is a
 * face (`font-medium`, `font-bold`), and texts made of digits take `font-num`, `font-num-medium` or
 * `font-num-bold`.
 */
export function Text({ className, style, ...props }: TextProps) {
  return (
    <NativeText
      className={cn("font-normal text-[14px] leading-[1.6] text-foreground text-right", className)}
      style={[RIGHT_TO_LEFT, style]}
      {...props}
    />
  );
}
