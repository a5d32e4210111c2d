/*
 * Turns a reply into text without markdown marks, in two nested walks. Blocks are parsed once and
 * written by `write`, which quotes and list items call again for their own blocks. The inline text
 * of paragraphs and headings is flattened the same way.
 */
import { type Block, parseBlocks } from "./parse-blocks";
import { type Inline, parseInlines } from "./parse-inlines";
import { stripTableTags } from "./reply-segments";

/** Converts a reply to plain text for other apps, which would show the markdown marks. */
export const toPlainText = (reply: string): string => write(parseBlocks(stripTableTags(reply)), "\n\n");

const write = (blocks: Block[], gap: string): string =>
  blocks
    .map(writeBlock)
    .filter((text) => text)
    .join(gap);

function writeBlock(block: Block): string {
  switch (block.type) {
    case "paragraph":
    case "heading":
      return words(parseInlines(block.text));
    case "code":
      return block.text;
    case "quote":
      return write(block.blocks, "\n");
    case "list":
      return block.items
        .map((item, place) => {
          const mark = block.start === null ? "•" : `${block.start + place}.`;
          // Later lines of an item are indented by two spaces. With a start of 3, the second item
          // begins with "4.".
          return `${mark} ${write(item, "\n").replaceAll("\n", "\n  ")}`;
        })
        .join("\n");
    case "table":
      return [block.headers, ...block.rows].map((cells) => cells.join(" | ")).join("\n");
    case "rule":
      // The filter in `write` drops empty text, so a rule leaves no double gap.
      return "";
  }
}

const words = (inlines: Inline[]): string => inlines.map(wordsOf).join("");

function wordsOf(inline: Inline): string {
  if ("text" in inline) return inline.text;
  const text = words(inline.children);
  if (inline.type !== "link") return text;
  const address = inline.address.replace(/^(?:mailto|tel|sms):/i, "");
  // "[Call](tel:123)" becomes "Call (123)", but "<tel:123>" stays as it is, since its text already
  // contains the number.
  return text.includes(address) ? text : `${text} (${address})`;
}
