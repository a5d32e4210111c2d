import { asRecord } from "../errors";

/** Gives a value of a reply its type, or throws. The schemas of `domain/` do the same: `Schema.parse`. */
export type Read<T> = (value: unknown) => T;

/** Takes a missing value too: the only reader for a member that its type lets be missing. */
export type Spare<T> = Read<T> & { takesNone: true };

type ReadMember<T> = unknown extends T
  ? Read<T>
  : undefined extends T
    ? Spare<T>
    : null extends T
      ? Spare<T>
      : Read<T>;

/** For readers of one's own that take a missing value. */
export const spare = <T>(read: Read<T>) => read as Spare<T>;

const readAs = (what: string, value: unknown): never => {
  throw new TypeError(`${value === null ? "null" : typeof value} in place of ${what}`);
};

/** For a reply that nobody reads. */
export const anything: Read<unknown> = (value) => value;

/**
 * A record whose named members are read, and whose others are taken as the service promises them. Name what a screen
 * would break over: lists that it maps, amounts that it reckons with, texts that it takes apart.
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

/** A list of records that are taken as the service promises them. */
export const rows = <Row extends object>(): Read<Row[]> => list(record<Row>());

/** Some lists are left out, or null, when they are empty. */
export function listOrNone<T>(readItem: Read<T>): Spare<T[]> {
  const readList = list(readItem);
  return spare((value) => readList(value ?? []));
}

/** Only a name of it is shown: without the record it reads "—". */
export function recordOrNone<T extends object>(members?: Parameters<typeof record<T>>[0]): Spare<T> {
  const readRecord = record<T>(members);
  return spare((value) => readRecord(value ?? {}));
}

/** An amount that is reckoned with. Some services send it as text. */
export const amount: Read<number> = (value) => {
  const number = typeof value === "string" && value.trim() ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : readAs("an amount", value);
};

/** How many there are; none, where the service does not say. */
export const count = spare((value) => amount(value ?? 0));

/** Numbers of orders and documents are texts here, whatever the service makes of them. */
export const text: Read<string> = (value) => {
  if (typeof value === "number") return String(value);
  return typeof value === "string" ? value : readAs("a text", value);
};

/** A name or label, which stands in titles and sentences. Without one they read "—". */
export const label = spare<string>((value) => (value == null ? "—" : text(value)));

/** One of the service's codes. A later version of it may send one that is not among them. */
export const code = <Code extends string>() => text as Read<Code>;

/** By which the service knows a record. */
export const id: Read<number | string> = (value) =>
  (typeof value === "number" || typeof value === "string") && value ? value : readAs("an id", value);

export function oneOf<const T extends string>(choices: readonly T[]): Read<T> {
  return (value) => choices.find((choice) => choice === value) ?? readAs(choices.join(" or "), value);
}

/** For members that may be left out. */
export function orNone<T>(read: Read<T>): Spare<T | undefined> {
  return spare((value) => (value == null ? undefined : read(value)));
}

/** For what may be missing: null stays null, all else must be readable. */
export function nullable<T>(read: Read<T>): Spare<T | null> {
  return spare((value) => (value == null ? null : read(value)));
}

/** Null in place of what cannot be read, for what is only shown: an amount then reads "—". */
export function orNull<T>(read: Read<T>): Spare<T | null> {
  return spare((value) => {
    try {
      return value == null ? null : read(value);
    } catch {
      return null;
    }
  });
}
