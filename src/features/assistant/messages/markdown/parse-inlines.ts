export type Inline =
  | { type: "text"; text: string }
  | { type: "code"; text: string }
  | { type: "strong" | "emphasis" | "strikethrough"; children: Inline[] }
  | { type: "link"; address: string; children: Inline[] };

/** A reply may quote a customer's link, which must open nothing but a web page, an email, a call or a text message. */
const SAFE_ADDRESS = /^(?:https?|mailto|tel|sms):/i;
/** Deeper nesting is never intentional, and each level renders another component. */
const DEEPEST = 12;

const PUNCTUATION = /[!-/:-@[-`{-~]/;
const IN_WORD = /[^\s!-/:-@[-`{-~]/;
/** An asterisk between digits, as in the dimensions 30*40*50, is not emphasis. */
const MEASURE = /^[\d۰-۹٠-٩]\*[\d۰-۹٠-٩]$/;
const AUTOLINK = /<((?:https?|mailto|tel|sms):[^\s<>]+)>/iy;
const TARGET = /\(\s*<?([^\s<>()]*(?:\([^\s()]*\)[^\s<>()]*)*)>?(?:\s+(?:"[^"]*"|'[^']*'))?\s*\)/y;
const ENTITY = /&(amp|lt|gt|quot|nbsp|#39);/g;
const ENTITY_TEXTS: Record<string, string> = {
  amp: "&",
  lt: "<",
  gt: ">",
  quot: '"',
  nbsp: "\u00a0",
  "#39": "'",
};

/** Parses bold, italic, strikethrough, code and links. Line breaks stay in the text. */
export function parseInlines(source: string, depth = 0): Inline[] {
  const found: Inline[] = [];
  let plain = "";
  const flush = () => {
    if (plain) found.push({ type: "text", text: plain.replace(ENTITY, (_, name) => ENTITY_TEXTS[name]) });
    plain = "";
  };
  let place = 0;
  while (place < source.length) {
    const next = source[place + 1] ?? "";
    if (source[place] === "\\" && PUNCTUATION.test(next)) {
      plain += next;
      place += 2;
      continue;
    }
    const piece = depth < DEEPEST ? readPiece(source, place, depth + 1) : null;
    if (piece) {
      flush();
      found.push(...piece.inlines);
      place = piece.end;
    } else {
      // If a run of marks such as "**" opens nothing, the whole run is plain text.
      const end = place + runLength(source, place);
      plain += source.slice(place, end);
      place = end;
    }
  }
  flush();
  return found;
}

/** Returns the text without its markdown marks. Of a link, only the label is kept. */
export const plainWords = (source: string): string => wordsOf(parseInlines(source));

const wordsOf = (inlines: Inline[]): string =>
  inlines.map((inline) => ("text" in inline ? inline.text : wordsOf(inline.children))).join("");

type Piece = { inlines: Inline[]; end: number };

function readPiece(source: string, place: number, depth: number): Piece | null {
  const mark = source[place];
  if (mark === "`") return readCode(source, place);
  if (mark === "<") return readAutolink(source, place);
  if (mark === "[") return readLink(source, place, depth);
  // Images become links, because an image would be loaded without a tap, from any server that the text names.
  if (mark === "!" && source[place + 1] === "[") return readLink(source, place + 1, depth);
  return mark === "*" || mark === "_" || mark === "~" ? readEmphasis(source, place, depth) : null;
}

function runLength(source: string, place: number): number {
  const mark = source[place];
  if (!"*_~`".includes(mark)) return 1;
  let end = place;
  while (source[end] === mark) end += 1;
  return end - place;
}

function readCode(source: string, place: number): Piece | null {
  const ticks = runLength(source, place);
  for (let end = place + ticks; end < source.length; end += 1) {
    if (source[end] !== "`") continue;
    const closing = runLength(source, end);
    if (closing === ticks) {
      return { inlines: [{ type: "code", text: source.slice(place + ticks, end).trim() }], end: end + ticks };
    }
    end += closing - 1;
  }
  return null;
}

function readAutolink(source: string, place: number): Piece | null {
  AUTOLINK.lastIndex = place;
  const [whole, address] = AUTOLINK.exec(source) ?? [];
  if (!whole) return null;
  return { inlines: [linkTo(address, [{ type: "text", text: address }])], end: place + whole.length };
}

const linkTo = (address: string, children: Inline[]): Inline => ({ type: "link", address, children });

function readLink(source: string, place: number, depth: number): Piece | null {
  const close = closingBracket(source, place);
  if (close < 0) return null;
  TARGET.lastIndex = close + 1;
  const [whole, address] = TARGET.exec(source) ?? [];
  if (!whole) return null;
  const children = parseInlines(source.slice(place + 1, close), depth);
  return {
    inlines: SAFE_ADDRESS.test(address) ? [linkTo(address, children)] : children,
    end: close + 1 + whole.length,
  };
}

function closingBracket(source: string, place: number): number {
  let open = 0;
  for (let end = place; end < source.length; end += 1) {
    if (source[end] === "\\") end += 1;
    else if (source[end] === "[") open += 1;
    else if (source[end] === "]") {
      open -= 1;
      if (open === 0) return end;
    }
  }
  return -1;
}

function readEmphasis(source: string, place: number, depth: number): Piece | null {
  const mark = source[place];
  const run = runLength(source, place);
  if (mark === "_" && IN_WORD.test(source[place - 1] ?? "")) return null;
  if (MEASURE.test(source.slice(place - 1, place + 2))) return null;
  const sizes = mark === "~" ? [2] : run >= 3 ? [3, 1, 2] : [run];
  for (const size of sizes) {
    const start = place + size;
    if (size > run || (size === run && /^(?:\s|$)/.test(source.slice(start, start + 1)))) continue;
    const close = closingMark(source, start, mark, size);
    if (close < 0) continue;
    const children = parseInlines(source.slice(start, close), depth);
    return { inlines: [emphasise(children, mark, size)], end: close + size };
  }
  return null;
}

function emphasise(children: Inline[], mark: string, size: number): Inline {
  if (mark === "~") return { type: "strikethrough", children };
  if (size === 1) return { type: "emphasis", children };
  const strong: Inline = { type: "strong", children };
  return size === 3 ? { type: "emphasis", children: [strong] } : strong;
}

/**
 * Returns the index of the mark that closes the emphasis whose text begins at `from`, or -1. A run of another length
 * belongs to nested emphasis, unless it has three or more marks, which may close several levels at once.
 */
function closingMark(source: string, from: number, mark: string, size: number): number {
  for (let place = from; place < source.length; place += 1) {
    if (source[place] === "\\") {
      place += 1;
    } else if (source[place] === mark) {
      const run = runLength(source, place);
      const end = place + run;
      const closes = run === size || run > 2;
      const isInWord = mark === "_" && IN_WORD.test(source[end] ?? "");
      if (closes && run >= size && place > from && /\S/.test(source[place - 1]) && !isInWord) {
        return end - size;
      }
      place = end - 1;
    }
  }
  return -1;
}
