import { Children, type ComponentProps, type ComponentRef, memo, type ReactNode, type Ref } from "react";
import { Text as NativeText, Platform, StyleSheet } from "react-native";
import { cn } from "./cn";

export type TextProps = ComponentProps<typeof NativeText> & {
  ref?: Ref<ComponentRef<typeof NativeText>>;
  className?: string;
};

const RIGHT_TO_LEFT = { writingDirection: "rtl" } as const;
const LEFT_TO_RIGHT = { writingDirection: "ltr" } as const;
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

/** Such a text runs from the right by itself, and who copies it gets no mark along. */
const BEGINS_PERSIAN = /^[آ-ی]/;

function fromRight(children: ReactNode): ReactNode[] {
  const lines = Children.toArray(children).map((child) =>
    typeof child === "string" ? linesFromRight(child) : child,
  );
  return typeof lines[0] === "string" && BEGINS_PERSIAN.test(lines[0])
    ? lines
    : [RIGHT_TO_LEFT_MARK, ...lines];
}

/** A browser cuts a line that runs from the right at its left end: there a Latin name begins. */
const losesItsBeginning = ({ numberOfLines, children }: TextProps) =>
  Platform.OS === "web" &&
  numberOfLines === 1 &&
  typeof children === "string" &&
  /[a-z]/i.test(children) &&
  !/[\u0600-\u06ff]/.test(children);

/**
 * Every text of the app: Persian, from the right. Size, weight and colour by class; the weight is a
 * face (`font-medium`, `font-bold`), and texts made of digits take `font-num`, `font-num-medium` or
 * `font-num-bold`.
 */
export const Text = memo(function Text(allProps: TextProps) {
  const { className, style, children, ...props } = allProps;
  const isMarked = Platform.OS === "android" && StyleSheet.flatten(style)?.writingDirection !== "ltr";
  return (
    <NativeText
      className={cn("font-normal text-[14px] leading-[1.6] text-foreground text-right", className)}
      style={[losesItsBeginning(allProps) ? LEFT_TO_RIGHT : RIGHT_TO_LEFT, style]}
      {...props}
    >
      {isMarked ? fromRight(children) : children}
    </NativeText>
  );
});
