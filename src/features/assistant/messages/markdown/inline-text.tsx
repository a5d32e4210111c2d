/*
 * Turns the markdown inside one paragraph or heading into nested native text. The text is parsed
 * into a tree, and `draw` walks it recursively, calling itself for the children of marks and
 * links. Plain text at the leaves gets its direction handling on the way out, while code is shown
 * exactly as parsed.
 */
import { type ReactNode, useMemo } from "react";
import { Text as NativeText, Platform, type TextStyle } from "react-native";
import { openExternalLink } from "@/ui/external-link";
import { inOrder } from "@/ui/in-order";
import { linesFromRight } from "@/ui/text";
import { FONT } from "@/ui/theme/fonts";
import { useTheme } from "@/ui/theme/use-theme";
import { figuresFromLeft } from "../figures-from-left";
import { type Inline, parseInlines } from "./parse-inlines";

export const MONOSPACE: TextStyle = {
  fontFamily: Platform.OS === "ios" ? "Menlo" : "monospace",
  fontSize: 14,
  lineHeight: 22,
};

/** Renders the markdown within a paragraph or heading. Must be inside a `Text`, which sets the font size. */
export function InlineText({ text }: { text: string }): ReactNode {
  const { colors, isDark } = useTheme();
  // The `Record` type demands a style for each inline type except plain text, so a new type in the
  // parser fails to compile until it is styled here.
  const styles = useMemo<Record<Exclude<Inline["type"], "text">, TextStyle>>(
    () => ({
      strong: { fontFamily: FONT.bold },
      // Medium weight, because the app's font has no italics and the phone would switch to a system font.
      emphasis: { fontFamily: FONT.medium },
      strikethrough: { textDecorationLine: "line-through", color: colors.mutedForeground },
      link: { textDecorationLine: "underline", color: colors.link },
      code: {
        ...MONOSPACE,
        color: isDark ? colors.link : colors.accent,
        backgroundColor: colors.background,
        borderRadius: 4,
      },
    }),
    [colors, isDark],
  );
  const inlines = useMemo(() => parseInlines(text), [text]);

  const draw = (inline: Inline): ReactNode => {
    // Runs on each leaf separately, so a figure split by a mark, such as `-**5**`, is not seen as
    // one number.
    if (inline.type === "text") return linesFromRight(figuresFromLeft(inline.text));
    if (inline.type === "code") return <NativeText style={styles.code}>{inline.text}</NativeText>;
    const children = inOrder(inline.children, draw);
    // Nested text inherits what it does not set itself. Emphasis inside strong sets its own font
    // family, so it appears in medium weight rather than bold.
    if (inline.type !== "link") return <NativeText style={styles[inline.type]}>{children}</NativeText>;
    return (
      <NativeText
        accessibilityRole="link"
        onPress={() => openExternalLink(inline.address)}
        style={styles.link}
      >
        {children}
      </NativeText>
    );
  };
  return inOrder(inlines, draw);
}
