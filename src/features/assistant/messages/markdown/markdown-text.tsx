import { memo, useMemo } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { MarkdownTable } from "../tables/markdown-table";
import { MarkdownBlocks } from "./markdown-blocks";
import { readTables } from "./reply-segments";
import { useParsed } from "./use-parsed";

const LONGEST_MARKDOWN = 5000;
const CARD_TAGS = /<\/?(?:CardUtils|TableData|CardData)>/gi;

/**
 * With `plainTextFastPath`, text that matches none of these is shown as plain text. The patterns may match too much,
 * because parsing text that only looks like markdown does no harm.
 */
const HINTS = [
  /\*.*\*/,
  /~~.*~~/,
  /`.*`/,
  /```[\s\S]*```/,
  /#{1,6}\s/,
  /\[[^\]\n]*\]\([^)\n]*\)/,
  />\s/,
  /^\s*[-*+]\s/m,
  /^\s*\d+\.\s/m,
  /^\s*\|.*\|/m,
  /^-{3,}$/m,
];

type MarkdownTextProps = {
  children?: string | null;
  style?: StyleProp<ViewStyle>;
  /** For plain text only. */
  numberOfLines?: number;
  maxMarkdownLength?: number;
  /** Parses the text only if it looks like markdown. */
  plainTextFastPath?: boolean;
};

/** Renders the text of a chat message from the user or the assistant. */
export const MarkdownText = memo(function MarkdownText({
  children,
  style,
  numberOfLines,
  maxMarkdownLength = LONGEST_MARKDOWN,
  plainTextFastPath = true,
}: MarkdownTextProps) {
  const text = useMemo(() => (children ?? "").replace(CARD_TAGS, ""), [children]);
  const isMarkdown = useMemo(
    () => text.length <= maxMarkdownLength && (!plainTextFastPath || HINTS.some((hint) => hint.test(text))),
    [text, maxMarkdownLength, plainTextFastPath],
  );
  if (!text.trim()) return null;
  if (isMarkdown) {
    return (
      <View style={style}>
        <TextWithTables text={text} />
      </View>
    );
  }
  if (text.length > maxMarkdownLength && !numberOfLines) {
    return (
      <View style={style}>
        <LongText text={text} />
      </View>
    );
  }
  return (
    <Text numberOfLines={numberOfLines} className="text-[16px] leading-[24px]" style={style}>
      {text}
    </Text>
  );
});

/** Matches about 20 lines at a time, up to a non-empty line, because an empty last line would not be rendered. */
const SOME_LINES = /(?:.*\n){19}\n*.+\n|[\s\S]+$/g;

/** Renders a long text in pieces, so that only the last piece is rendered and laid out again while the text grows. */
const LongText = ({ text }: { text: string }) =>
  inOrder(text.match(SOME_LINES) ?? [], (lines) => <Lines text={lines.replace(/\n$/, "")} />);

const Lines = memo(({ text }: { text: string }) => (
  <Text className="text-[16px] leading-[24px]">{text}</Text>
));

function TextWithTables({ text }: { text: string }) {
  const segments = useParsed(readTables, text);
  return inOrder(segments, (segment) =>
    segment.type === "table" ? (
      <MarkdownTable key={segment.table.key} table={segment.table} />
    ) : (
      <MarkdownBlocks text={segment.content} />
    ),
  );
}
