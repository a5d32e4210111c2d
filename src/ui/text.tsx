import { Children, type ComponentProps, memo, type ReactNode } from "react";
import { Text as NativeText, Platform, StyleSheet } from "react-native";
import { cn } from "./cn";

export type TextProps = ComponentProps<typeof NativeText> & { className?: string };

const RIGHT_TO_LEFT = { writingDirection: "rtl" } as const;
const RIGHT_TO_LEFT_MARK = "\u200f";

/**
 * Android knows no writing direction: it takes that of each line's first letter, and "iPhone 13 قاب" would run from the
 * left. So an invisible letter that is written from the right comes first, here after each line break.
 */
export const linesFromRight = (text: string) =>
  Platform.OS === "android" ? text.replaceAll("\n", `\n${RIGHT_TO_LEFT_MARK}`) : text;

/** A text that another widget draws. */
export const textFromRight = (text: string) =>
  Platform.OS === "android" ? RIGHT_TO_LEFT_MARK + linesFromRight(text) : text;

function fromRight(children: ReactNode): ReactNode[] {
  const lines = Children.toArray(children).map((child) =>
    typeof child === "string" ? linesFromRight(child) : child,
  );
  return [RIGHT_TO_LEFT_MARK, ...lines];
}

/**
 * Every text of the app: Persian, from the right. Size, weight and colour by class; the weight is a
 * face (`font-medium`, `font-bold`), and texts made of digits take `font-num`, `font-num-medium` or
 * `font-num-bold`.
 */
export const Text = memo(function Text({ className, style, children, ...props }: TextProps) {
  const isMarked = Platform.OS === "android" && StyleSheet.flatten(style)?.writingDirection !== "ltr";
  return (
    <NativeText
      className={cn("font-normal text-[14px] leading-[1.6] text-foreground text-right", className)}
      style={[RIGHT_TO_LEFT, style]}
      {...props}
    >
      {isMarked ? fromRight(children) : children}
    </NativeText>
  );
});
