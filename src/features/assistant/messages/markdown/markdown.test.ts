/*
 * Tests the markdown parsers from marks within a line, through blocks, to the segments of a whole
 * reply. Small helpers reduce the parsed trees to short strings and arrays, so that each case can
 * be read as input and expected outline. One test feeds the parsers long repetitive input to catch
 * patterns that backtrack for too long.
 */
import { type Block, parseBlocks } from "./parse-blocks";
import { type Inline, parseInlines } from "./parse-inlines";
import { parseReply } from "./reply-segments";

/**
 * Writes a tree as nested calls, so `**الف *ب***` becomes `strong(الف emphasis(ب))`. A link also
 * shows its address before its words.
 */
const tell = (inlines: Inline[]): string =>
  inlines
    .map((inline) => {
      if (inline.type === "text") return inline.text;
      if (inline.type === "code") return `code(${inline.text})`;
      const address = inline.type === "link" ? `${inline.address} ` : "";
      return `${inline.type}(${address}${tell(inline.children)})`;
    })
    .join("");

// Besides the usual marks, the cases pin down what must stay plain: spaced or unclosed asterisks,
// asterisks between digits, and underscores inside a name. An image becomes a link to its address.
// Links with `javascript:`, `file:` or relative addresses keep their words but lose the link.
test.each([
  ["فروش **امروز** خوب بود", "فروش strong(امروز) خوب بود"],
  ["**الف *ب***", "strong(الف emphasis(ب))"],
  ["***الف** ب*", "emphasis(strong(الف) ب)"],
  ["***الف***", "emphasis(strong(الف))"],
  ["۲ * ۳ * ۴ و order_item_id", "۲ * ۳ * ۴ و order_item_id"],
  ["**باز مانده", "**باز مانده"],
  ["جعبه ۳۰*۴۰*۵۰", "جعبه ۳۰*۴۰*۵۰"],
  ["~~۵۰~~ `a*b*` \\*ستاره\\*", "strikethrough(۵۰) code(a*b*) *ستاره*"],
  ["[سایت](https://a.ir/b_(c) 'x')", "link(https://a.ir/b_(c) سایت)"],
  ["[تماس](tel:0912) <https://a.ir>", "link(tel:0912 تماس) link(https://a.ir https://a.ir)"],
  ["![عکس](https://x.ir/?d=1)", "link(https://x.ir/?d=1 عکس)"],
  ["[بزن](javascript:alert(1)) [اینجا](file:///etc) [متن](/product/1)", "بزن اینجا متن"],
])("%s", (text, expected) => {
  expect(tell(parseInlines(text))).toBe(expected);
});

/**
 * A list becomes its start number or a bullet, followed by one array per item. Rules and code
 * blocks are reduced to their type, so their content is not compared.
 */
const outline = (blocks: Block[]): unknown[] =>
  blocks.map((block) => {
    if (block.type === "list") return [block.start ?? "•", ...block.items.map(outline)];
    if (block.type === "quote") return [">", ...outline(block.blocks)];
    if (block.type === "heading") return `h${block.level} ${block.text}`;
    if (block.type === "table") return `table ${block.headers.length}x${block.rows.length}`;
    return block.type === "paragraph" ? block.text : block.type;
  });

// Covers the cases that are easy to break: "2024." directly below text does not start a list, an
// empty line between items does not split one, and changing from bullets to numbers does. The
// `---` is a rule only because an empty line stands above it; directly below a paragraph it would
// make a heading.
test("the blocks of a reply", () => {
  const text = `## گزارش ##
سلام
۱. متن
2024. سال
- چای
  - کیسه‌ای
  - فله‌ای

- قند
ادامه قند

3. سوم
   \`\`\`
   - کد
   \`\`\`
4. چهارم
> نقل
> - قول

---
| نام |
|---|
| چای |`;
  expect(outline(parseBlocks(text))).toEqual([
    "h2 گزارش",
    "سلام\n۱. متن\n2024. سال",
    ["•", ["چای", ["•", ["کیسه‌ای"], ["فله‌ای"]]], ["قند\nادامه قند"]],
    [3, ["سوم", "code"], ["چهارم"]],
    [">", "نقل", ["•", ["قول"]]],
    "rule",
    "table 1x1",
  ]);
});

test("text made to be hard neither hangs nor breaks the parser", () => {
  const hard = ["[", "![](", "**a ", "*a_", "`", "> ", "- ", "# ", " ", "[](", "~~", "|-"];
  const start = Date.now();
  for (const piece of hard) {
    // `repeat` drops the fraction, so a piece of three characters is repeated 1666 times.
    for (const block of parseBlocks(piece.repeat(5000 / piece.length))) {
      // Only paragraphs at the top level are passed on to the inline parser.
      if (block.type === "paragraph") parseInlines(block.text);
    }
  }
  // A generous limit: it is meant to expose runaway parsing, not to measure speed.
  expect(Date.now() - start).toBeLessThan(5000);
});

/**
 * Builds a header, a delimiter row and the given number of body rows; the cells of each body row
 * hold that row's number.
 */
const table = (rows: number, columns = 2) =>
  [
    `|${" سر |".repeat(columns)}`,
    `|${"---|".repeat(columns)}`,
    ...Array.from({ length: rows }, (_, row) => `|${` ${row} |`.repeat(columns)}`),
  ].join("\n");

const segmentsOf = (text: string) =>
  parseReply(text).map((segment) => {
    if (segment.type === "text") return segment.content;
    return segment.type === "report" ? `report ${segment.title}` : `table ${segment.table.key}`;
  });

// Five rows of four columns still make a plain table, while six rows or five columns make a
// report. A heading or short bold line above becomes the report's title and leaves the text; a
// line of 63 letters is too long for that, so it stays and the default title is used. A table
// inside a code fence remains text, and so does a header without rows.
test.each([
  [`سلام\n${table(5, 4)}\nپایان`, ["سلام", "table markdown-table-0", "پایان"]],
  [`**فروش ماه**:\n${table(6)}`, ["", "report فروش ماه"]],
  [`سلام\n## فروش\n\n${table(1, 5)}`, ["سلام", "report فروش"]],
  [`جمله‌ای ساده\n${table(6)}\n\n${table(6)}`, ["جمله‌ای ساده", "report گزارش", "report گزارش"]],
  [`${"الف".repeat(21)}:\n${table(6)}`, [`${"الف".repeat(21)}:`, "report گزارش"]],
  [`\`\`\`\n${table(2)}\n\`\`\`\n${table(1)}`, [`\`\`\`\n${table(2)}\n\`\`\``, "table markdown-table-0"]],
  [`<tableDATA>${table(1)}</TableData>`, ["table markdown-table-0"]],
  ["| الف | ب |\n|---|---|", ["| الف | ب |\n|---|---|"]],
])("%s", (text, expected) => {
  expect(segmentsOf(text)).toEqual(expected);
});

test("a cell shows its words without their marks", () => {
  const [segment] = parseReply(
    "| نام | مبلغ |\n|---|---|\n| **جمع** [کفش](https://a.b) | **۱۲٬۰۰۰** `تومان` |",
  );
  expect(segment).toMatchObject({ table: { rows: [["جمع کفش", "۱۲٬۰۰۰ تومان"]] } });
});

// Short rows are filled with empty cells, and surplus cells are joined into the last column, so `2
// | 3` ends up in one cell. An escaped pipe does not split a cell, and a second delimiter row is
// left out.
test("every row has the columns of the header", () => {
  const [segment] = parseReply("| a | b |\n|:--|--:|\n| 1 |\n|---|---|\n| x \\| y | 2 | 3 |");
  expect(segment).toMatchObject({
    table: {
      rows: [
        ["1", ""],
        ["x | y", "2 | 3"],
      ],
    },
  });
});
