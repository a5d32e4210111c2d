export function splitCells(line: string): string[] {
  return line
    .trim()
    .replace(/^\|/, "")
    .replace(/(?<!\\)\|$/, "")
    .split(/(?<!\\)\|/)
    .map((cell) => cell.replaceAll("\\|", "|").trim());
}

export const isSeparatorLine = (line: string) => /^(?=.*\|)(?=.*-)[\s|:-]+$/.test(line.trim());

export const isFence = (line: string) => line.trim().startsWith("```");

type PipeTable = {
  headers: string[];
  rows: string[][];
  /** Index of the line after the table. */
  end: number;
};

/** Returns the table that begins at line `start`, or null. A table that is still being written may have no rows yet. */
export function readPipeTable(lines: readonly string[], start: number): PipeTable | null {
  const header = lines[start];
  if (!header.includes("|") || !isSeparatorLine(lines[start + 1] ?? "")) return null;
  const headers = splitCells(header);
  if (!headers.some((cell) => cell)) return null;
  const rows: string[][] = [];
  let end = start + 2;
  for (; end < lines.length && lines[end].includes("|") && !isFence(lines[end]); end += 1) {
    if (!isSeparatorLine(lines[end])) rows.push(fitTo(headers.length, splitCells(lines[end])));
  }
  return { headers, rows, end };
}

/** Makes a row `count` cells long: missing cells are empty, surplus cells are joined into the last one. */
const fitTo = (count: number, cells: string[]): string[] => [
  ...Array.from({ length: count - 1 }, (_, column) => cells[column] ?? ""),
  cells.slice(count - 1).join(" | "),
];
