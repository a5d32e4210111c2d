/*
 * Parses markdown line by line into a tree of blocks. At each non-empty line, `readSpecial` tries
 * the block types in a fixed order, and a paragraph takes whatever is left. Each reader returns
 * its block together with the place to go on from. Quotes and list items are stripped of their
 * marks and parsed again as texts of their own, one level deeper.
 */
import { readPipeTable } from "../tables/pipe-table";
import { plainWords } from "./parse-inlines";

export type Block =
  | { type: "paragraph"; text: string }
  | { type: "heading"; level: number; text: string }
  | { type: "code"; text: string }
  | { type: "quote"; blocks: Block[] }
  | { type: "list"; start: number | null; items: Block[][] }
  | { type: "table"; headers: string[]; rows: string[][] }
  | { type: "rule" };

/**
 * Limits the recursion: at this depth, quote and list marks are no longer recognized and stay in
 * the text as written.
 */
const DEEPEST = 8;

const FENCE = /^ {0,3}(`{3,}|~{3,})/;
const HEADING = /^ {0,3}(#{1,6})(?=\s|$)(.*)$/;
const CLOSING_MARKS = /(?:^|\s)#+$/;
/**
 * The back-reference demands the same mark throughout: `* * *` is a rule, `*-*` is not.
 */
const RULE = /^ {0,3}([-*_])(?:\s*\1){2,}\s*$/;
const QUOTE = /^ {0,3}> ?/;
/**
 * The whole match is the marker with its indentation and following space, and its length tells how
 * much to cut off. Group 3 is set only for numbered items.
 */
const ITEM = /^(\s*)(?:([-*+])|(\d{1,9})[.)])(?:\s+|$)/;
// Turns the text above into a heading. A single dash does not, because it may be the start of a list in a reply that is
// still being written.
const UNDERLINE = /^ {0,3}(=+|-{2,})\s*$/;

/**
 * `end` is the index of the first line after the block. It must lie beyond the start, or the loop
 * in `readBlocks` would never finish.
 */
type Read = { block: Block; end: number };
type Lines = readonly string[];

/** Parses markdown into blocks. Line breaks within a paragraph are kept, as people expect in a chat. */
export const parseBlocks = (text: string): Block[] => readBlocks(text.replace(/\r\n?/g, "\n").split("\n"), 0);

function readBlocks(lines: Lines, depth: number): Block[] {
  const blocks: Block[] = [];
  let place = 0;
  while (place < lines.length) {
    if (!lines[place].trim()) {
      place += 1;
      continue;
    }
    const { block, end } = readSpecial(lines, place, depth) ?? readParagraph(lines, place);
    blocks.push(block);
    place = end;
  }
  return blocks;
}

function readSpecial(lines: Lines, start: number, depth: number): Read | null {
  const line = lines[start];
  if (FENCE.test(line)) return readCode(lines, start);
  const heading = HEADING.exec(line);
  if (heading) {
    const [, marks, rest] = heading;
    // Closing marks count only after a space: `## a ##` gives "a", but `# C#` keeps its last
    // character.
    const text = rest.trim().replace(CLOSING_MARKS, "").trim();
    return { block: { type: "heading", level: marks.length, text }, end: start + 1 };
  }
  // Must come before the list check, because `- - -` also looks like a list item.
  if (RULE.test(line)) return { block: { type: "rule" }, end: start + 1 };
  if (depth < DEEPEST) {
    if (QUOTE.test(line)) return readQuote(lines, start, depth);
    if (ITEM.test(line)) return readList(lines, start, depth);
  }
  const table = readPipeTable(lines, start);
  if (!table) return null;
  const { headers, rows, end } = table;
  const block: Block = {
    type: "table",
    headers: headers.map(plainWords),
    rows: rows.map((row) => row.map(plainWords)),
  };
  return { block, end };
}

function readParagraph(lines: Lines, start: number): Read {
  // The first line is taken without a check, so a line that no other reader accepts still moves
  // the parser forward.
  let end = start + 1;
  while (end < lines.length && lines[end].trim()) {
    // Tested before `interruptsText`, because `---` is also a rule. Below text it turns all the
    // paragraph's lines so far into a level 2 heading.
    const [, underline] = UNDERLINE.exec(lines[end]) ?? [];
    if (underline) {
      const text = textOf(lines.slice(start, end));
      return { block: { type: "heading", level: underline[0] === "=" ? 1 : 2, text }, end: end + 1 };
    }
    if (interruptsText(lines, end)) break;
    end += 1;
  }
  return { block: { type: "paragraph", text: textOf(lines.slice(start, end)) }, end };
}

const textOf = (lines: Lines) => lines.map((line) => line.trim()).join("\n");

function interruptsText(lines: Lines, place: number): boolean {
  const line = lines[place];
  return (
    [FENCE, HEADING, RULE, QUOTE].some((mark) => mark.test(line)) ||
    beginsList(line) ||
    readPipeTable(lines, place) !== null
  );
}

/** Directly below text, a numbered list must begin with 1: "1403." at the start of a line may just end a sentence. */
function beginsList(line: string): boolean {
  // A bullet has no number, so the default "1" lets it pass.
  const [marker, , , number = "1"] = ITEM.exec(line) ?? [];
  return marker !== undefined && number === "1";
}

function readCode(lines: Lines, start: number): Read {
  const [, fence = ""] = FENCE.exec(lines[start]) ?? [];
  // The closing line must repeat the opening character at least as many times: "````" closes
  // "```", but "~~~" does not.
  const closes = (line: string) => {
    const text = line.trim();
    return text.length >= fence.length && text === fence[0].repeat(text.length);
  };
  let end = start + 1;
  while (end < lines.length && !closes(lines[end])) end += 1;
  // An unclosed fence takes all the remaining lines as code. `end` then lies one past the length,
  // which the loop in `readBlocks` tolerates.
  return { block: { type: "code", text: lines.slice(start + 1, end).join("\n") }, end: end + 1 };
}

function readQuote(lines: Lines, start: number, depth: number): Read {
  let end = start;
  while (end < lines.length && QUOTE.test(lines[end])) end += 1;
  // Takes off one level of marks, so `> > a` becomes `> a` and is read as a quote within the
  // quote.
  const quoted = lines.slice(start, end).map((line) => line.replace(QUOTE, ""));
  return { block: { type: "quote", blocks: readBlocks(quoted, depth + 1) }, end };
}

const indentOf = (line: string) => line.length - line.trimStart().length;

function readList(lines: Lines, start: number, depth: number): Read {
  const indent = indentOf(lines[start]);
  const [, , , firstNumber] = ITEM.exec(lines[start]) ?? [];
  const items: Block[][] = [];
  let place = start;
  while (place < lines.length) {
    const [marker, , , number] = ITEM.exec(lines[place]) ?? [];
    // A list ends when bullets change to numbers or the reverse. Items indented by less than two
    // extra characters are siblings; deeper ones were already taken in by `endOfItem`.
    const isOfThisList = Boolean(number) === Boolean(firstNumber) && indentOf(lines[place]) < indent + 2;
    if (!marker || !isOfThisList || RULE.test(lines[place])) break;
    const end = endOfItem(lines, place, indent + 2);
    // Removes at most the marker's width, and never more than a line's own indentation. Below `-
    // a`, the line `  - b` becomes `- b` and is read as a nested list, while an unindented line
    // loses nothing.
    const content = lines
      .slice(place + 1, end)
      .map((line) => line.slice(Math.min(indentOf(line), marker.length)));
    items.push(readBlocks([lines[place].slice(marker.length), ...content], depth + 1));
    place = end;
  }
  const block: Block = { type: "list", start: firstNumber ? Number(firstNumber) : null, items };
  return { block, end: place };
}

/** Returns the index of the line after a list item. Indented lines and text directly below the item belong to it. */
function endOfItem(lines: Lines, start: number, inset: number): number {
  let end = start + 1;
  for (let place = end; place < lines.length; place += 1) {
    const line = lines[place];
    if (!line.trim()) continue;
    // `place === end` holds only while no empty line has been passed, so unindented text after a
    // gap is no longer part of the item. `ITEM` is tested as well because `interruptsText` ignores
    // numbers other than 1, and "2." must start the next item here.
    const follows = place === end && !ITEM.test(line) && !interruptsText(lines, place);
    if (indentOf(line) < inset && !follows) break;
    end = place + 1;
  }
  // Skip the empty lines: an item below them still belongs to the same list.
  while (end < lines.length && !lines[end].trim()) end += 1;
  return end;
}
