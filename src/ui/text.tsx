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
 * Android ignores `writingDirection`: each line takes the direction of its first letter, so "iPhone 13 قاب" would run
 * left to right. An invisible right-to-left mark at the start of a line prevents that; this adds it after line breaks.
 */
export const linesFromRight = (text: string) =>
  Platform.OS === "android" ? text.replaceAll("\n", `\n${RIGHT_TO_LEFT_MARK}`) : text;

/** Marks every line, including the first, of a text that is not rendered by `Text` below, such as a dialog's title. */
export const textFromRight = (text: string) =>
  Platform.OS === "android" ? RIGHT_TO_LEFT_MARK + linesFromRight(text) : text;

/** A text that begins with a Persian letter gets no mark at its start, so that users copy no invisible character. */
const BEGINS_PERSIAN = /^[آ-ی]/;

function fromRight(children: ReactNode): ReactNode[] {
  const lines = Children.toArray(children).map((child) =>
    typeof child === "string" ? linesFromRight(child) : child,
  );
  return typeof lines[0] === "string" && BEGINS_PERSIAN.test(lines[0])
    ? lines
    : [RIGHT_TO_LEFT_MARK, ...lines];
}

/** Whether a browser would cut off the start of a Latin text: it truncates a right-to-left line at its left end. */
const losesItsBeginning = ({ numberOfLines, children }: TextProps) =>
  Platform.OS === "web" &&
  numberOfLines === 1 &&
  typeof children === "string" &&
  /[a-z]/i.test(children) &&
  !/[\u0600-\u06ff]/.test(children);

/**
 * The text component of the whole app: right-aligned, right to left. Classes set size, weight and colour. Each weight
 * is a separate font (`font-medium`, `font-bold`); numbers use `font-num`, `font-num-medium` or `font-num-bold`.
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
