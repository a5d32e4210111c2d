/*
 * Draws parsed markdown blocks as native views. The text is parsed once at the top, and quotes and
 * list items hold blocks of their own, so drawing recurses through `drawBlocks` until it reaches
 * paragraphs, headings, code, tables and rules. Paragraphs and headings leave their inner marks to
 * `InlineText`, whereas code is printed as it is.
 */
import { memo, type ReactNode } from "react";
import { View } from "react-native";
import { inOrder } from "@/ui/in-order";
import { Text } from "@/ui/text";
import { MarkdownTable } from "../tables/markdown-table";
import { InlineText, MONOSPACE } from "./inline-text";
import { type Block, parseBlocks } from "./parse-blocks";
import { useParsed } from "./use-parsed";

/**
 * Indexed by heading level minus one, so it needs an entry for each of the levels 1 to 6 that the
 * parser can return.
 */
const HEADING_SIZES = [
  { fontSize: 28, lineHeight: 37 },
  { fontSize: 24, lineHeight: 34 },
  { fontSize: 20, lineHeight: 28 },
  { fontSize: 18, lineHeight: 28 },
  { fontSize: 16, lineHeight: 26 },
  { fontSize: 14, lineHeight: 22 },
];

export const MarkdownBlocks = ({ text }: { text: string }) => drawBlocks(useParsed(parseBlocks, text));

const drawBlocks = (blocks: Block[]) => inOrder(blocks, (block) => <MarkdownBlock block={block} />);

/**
 * Memoized on the `block` object itself: a block is skipped on a new render only if the very same
 * object is passed again.
 */
const MarkdownBlock = memo(function MarkdownBlock({ block }: { block: Block }): ReactNode {
  switch (block.type) {
    case "paragraph":
      return (
        <Text className="my-1 text-[16px] leading-[24px]">
          <InlineText text={block.text} />
        </Text>
      );
    case "heading":
      return (
        <Text
          accessibilityRole="header"
          className="mt-2 mb-1 font-bold"
          style={HEADING_SIZES[block.level - 1]}
        >
          <InlineText text={block.text} />
        </Text>
      );
    case "code":
      return (
        <View className="my-2 rounded-lg border border-border bg-background p-3">
          <Text className="text-left" style={LEFT_TO_RIGHT}>
            {block.text}
          </Text>
        </View>
      );
    case "quote":
      return (
        <View className="my-1 border-border border-r-4 bg-background py-1 pr-3 pl-2">
          {drawBlocks(block.blocks)}
        </View>
      );
    case "list":
      return <View className="my-1">{inOrder(block.items, listItem(block.start))}</View>;
    case "table":
      // The key is the same for each table drawn here, so it does not tell two tables of one
      // message apart.
      return <MarkdownTable table={{ key: "node-table", headers: block.headers, rows: block.rows }} />;
    case "rule":
      return <View className="my-4 h-px bg-border" />;
  }
});

/**
 * Keeps code running from left to right even when the surrounding message is Persian.
 */
const LEFT_TO_RIGHT = { ...MONOSPACE, writingDirection: "ltr" } as const;

/**
 * Numbers are counted on from the first one, whatever the source says: in a list that starts at 3,
 * the item at place 1 gets "4.". A null `start` means bullets.
 */
const listItem = (start: number | null) => (blocks: Block[], place: number) => (
  <View className="flex-row-reverse gap-2">
    <Text className="my-1 font-num text-[16px] leading-[24px]">
      {start === null ? "•" : `${start + place}.`}
    </Text>
    {/* Not `flex-1`: a user's message is only as wide as its content, and the text would shrink to nothing. */}
    <View className="min-w-0 flex-auto">{drawBlocks(blocks)}</View>
  </View>
);
