/** A table in an assistant's reply. Rows may be shorter or longer than the headers. */
export type ParsedTable = { key: string; headers: string[]; rows: string[][] };
