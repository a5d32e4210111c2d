import { asRecord } from "../errors";

/** Checks a value of a reply and returns it with its type, or throws. `Schema.parse` of a zod schema works too. */
export type Read<T> = (value: unknown) => T;

/** A reader that also accepts null and undefined. Members whose type allows either of them need such a reader. */
export type Spare<T> = Read<T> & { takesNone: true };

type ReadMember<T> = unknown extends T
  ? Read<T>
  : undefined extends T
    ? Spare<T>
    : null extends T
      ? Spare<T>
      : Read<T>;

/** Marks a custom reader as one that accepts null and undefined. */
export const spare = <T>(read: Read<T>) => read as Spare<T>;

const readAs = (what: string, value: unknown): never => {
  throw new TypeError(`${value === null ? "null" : typeof value} in place of ${what}`);
};

/** Accepts any value: for payloads that are not used, or that the caller checks itself. */
export const anything: Read<unknown> = (value) => value;

/**
 * Reads a record. The listed members are checked, the others are trusted. List those that would break a screen if they
 * were wrong: lists that it maps, amounts that it calculates with, texts that it parses.
 */
export function record<T extends object>(members: { [Name in keyof T]?: ReadMember<T[Name]> } = {}): Read<T> {
  return (value) => {
    const sent = Array.isArray(value) ? undefined : asRecord(value);
    if (!sent) return readAs("a record", value);
    const read = { ...sent };
    for (const [name, readMember] of Object.entries<Read<unknown> | undefined>(members)) {
      const member = readMember?.(sent[name]);
      if (readMember && (name in sent || member !== undefined)) read[name] = member;
    }
    return read as T;
  };
}

export function list<T>(readItem: Read<T>): Read<T[]> {
  return (value) => (Array.isArray(value) ? value.map((item) => readItem(item)) : readAs("a list", value));
}

/** A list of records whose members are not checked. */
export const rows = <Row extends object>(): Read<Row[]> => list(record<Row>());

/** For lists that the service omits or sends as null when they are empty. */
export function listOrEmpty<T>(readItem: Read<T>): Spare<T[]> {
  const readList = list(readItem);
  return spare((value) => readList(value ?? []));
}

/**
 * For records that may be missing and are only displayed. A missing record becomes {}, in which members read with
 * `label` are "—".
 */
export function recordOrEmpty<T extends object>(members?: Parameters<typeof record<T>>[0]): Spare<T> {
  const readRecord = record<T>(members);
  return spare((value) => readRecord(value ?? {}));
}

/** A number for calculations. Some endpoints send it as text. */
export const amount: Read<number> = (value) => {
  const number = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : readAs("an amount", value);
};

/** A number of items; 0 if missing. */
export const count = spare((value) => amount(value ?? 0));

/** Also accepts numbers and returns them as text: some endpoints send order and document numbers that way. */
export const text: Read<string> = (value) => {
  if (typeof value === "number") return String(value);
  return typeof value === "string" ? value : readAs("a text", value);
};

/** A name or label for titles and sentences; "—" if missing. */
export const label = spare<string>((value) => (value == null ? "—" : text(value)));

/** One of the service's codes. Not checked against `Code`, as a later version of the service may send new codes. */
export const code = <Code extends string>() => text as Read<Code>;

/** The id of a record; 0 and "" are invalid. */
export const id: Read<number | string> = (value) =>
  (typeof value === "number" || typeof value === "string") && value ? value : readAs("an id", value);

export function oneOf<const T extends string>(choices: readonly T[]): Read<T> {
  return (value) => choices.find((choice) => choice === value) ?? readAs(choices.join(" or "), value);
}

/** For optional members: null and undefined become undefined, any other value must be valid. */
export function orNone<T>(read: Read<T>): Spare<T | undefined> {
  return spare((value) => (value == null ? undefined : read(value)));
}

/** For members that may be null: null and undefined become null, any other value must be valid. */
export function nullable<T>(read: Read<T>): Spare<T | null> {
  return spare((value) => (value == null ? null : read(value)));
}

/** For members that are only displayed: null if missing or invalid. A null amount is shown as "—". */
export function orNull<T>(read: Read<T>): Spare<T | null> {
  return spare((value) => {
    try {
      return value == null ? null : read(value);
    } catch {
      return null;
    }
  });
}
