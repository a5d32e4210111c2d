/*
 * Builds HTML from tagged templates, escaping strings, joining nested arrays in order and
 * rendering falsy contents as nothing, so `condition && html` works inline.
 */
import { escapeHtml } from "@/domain/invoices/format";

/** Finished HTML, which `html` inserts as it is. Plain strings are escaped. */
export class Markup {
  constructor(readonly text: string) {}
}

type Content = Markup | string | false | null | undefined | readonly Content[];

export function html(parts: TemplateStringsArray, ...contents: Content[]): Markup {
  // There is one more part than contents; the last lookup gives undefined, which becomes an empty
  // string.
  return new Markup(parts.map((part, index) => part + textOf(contents[index])).join(""));
}

function textOf(content: Content): string {
  if (!content) return "";
  if (content instanceof Markup) return content.text;
  return typeof content === "string" ? escapeHtml(content) : content.map(textOf).join("");
}
