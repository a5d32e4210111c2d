import { ApiError, isForbidden, isRefused, isRefusedForReason } from "@/core/http/reply";
import { holdBusiness } from "@/core/session/hold-business";

type Row = { id: number | string };

type Steps<Input, Found extends Row, Made> = {
  /** Finds all records that look like this input, including those that existed before the attempt. */
  find: (input: Input) => Promise<Found[]>;
  send: (input: Input) => Promise<Made>;
  /** Updates the record that an earlier attempt created, whose input was `sent`, to the current `input`. */
  change: (row: Found, input: Input, sent: Input) => Promise<Made>;
};

/** Adds empty values for `sent` fields that have been cleared since. If left out, they would keep their value. */
export function withEmptied<Input extends object>(input: Input, sent: Input): Input {
  const left = { ...input };
  for (const [field, value] of Object.entries(sent)) {
    if (value == null || Reflect.get(input, field) !== undefined) continue;
    Reflect.set(left, field, typeof value === "string" ? "" : Array.isArray(value) ? [] : null);
  }
  return left;
}

/**
 * Creates a record only once, for endpoints without an idempotency key: if the outcome of an attempt is unknown, the
 * next attempt first looks for the record that it may have created. Keep one instance for as long as the form is open.
 */
export class MadeOnce<Input, Found extends Row, Made> {
  /**
   * The attempt whose outcome is unknown, and the ids of similar records that existed before it. `made` is the record
   * that the attempt created. It is remembered after a failed change, because the change may have been saved, and then
   * `find` no longer recognises the record by `input`.
   */
  private open: { input: Input; older: Set<Row["id"]>; made?: Found } | null = null;

  constructor(private readonly steps: Steps<Input, Found, Made>) {}

  async make(input: Input): Promise<Made> {
    const { send, change } = this.steps;
    const business = holdBusiness();
    const before = this.open;
    if (before) {
      const { older, input: sent } = before;
      const found = (await this.rowsLike(sent)).find(({ id }) => !older.has(id));
      business.assertSame();
      const made = found ?? before.made;
      // A `change` function may delete the record and call `make` again, which must not find the deleted record here.
      before.made = undefined;
      try {
        if (made) return this.finish(await change(made, input, sent));
      } catch (error) {
        // If the record has been deleted since, create a new one.
        const isDeleted = !found && error instanceof ApiError && error.status === 404;
        if (!isDeleted) {
          before.made = made;
          throw error;
        }
      }
    }
    // Set `open` only after this lookup: if the lookup fails, this attempt has sent nothing.
    const older = new Set((await this.rowsLike(input)).map(({ id }) => id));
    business.assertSame();
    this.open = { input, older };
    try {
      return this.finish(await send(input));
    } catch (error) {
      // The rejection settles only this attempt: the outcome of an earlier one is still unknown.
      if (isRefused(error)) this.open = before;
      throw error;
    }
  }

  /** Returns no records for a user who may create such records but not list them. */
  private rowsLike(input: Input): Promise<Found[]> {
    return this.steps.find(input).catch((error) => {
      if (isForbidden(error) && isRefusedForReason(error)) return [];
      throw error;
    });
  }

  private finish(made: Made): Made {
    this.open = null;
    return made;
  }
}
