import { ApiError, isForbidden, isRefused, isRefusedForReason } from "@/core/http/reply";
import { holdBusiness } from "@/core/session/hold-business";

type Row = { id: number | string };

type Steps<Input, Found extends Row, Made> = {
  /** Rows that may be this input, older ones too. */
  find: (input: Input) => Promise<Found[]>;
  send: (input: Input) => Promise<Made>;
  /** Brings a record that was made to what was typed since it was sent. */
  change: (row: Found, input: Input, sent: Input) => Promise<Made>;
};

/** What was sent and is no longer typed goes out empty: left out, it would stay as it was sent. */
export function withEmptied<Input extends object>(input: Input, sent: Input): Input {
  const left = { ...input };
  for (const [field, value] of Object.entries(sent)) {
    if (value == null || Reflect.get(input, field) !== undefined) continue;
    Reflect.set(left, field, typeof value === "string" ? "" : Array.isArray(value) ? [] : null);
  }
  return left;
}

/**
 * Makes a record once, where the service knows no key for it: after an attempt whose outcome is open, the next one
 * first looks for what that one has made. Lives as long as its form.
 */
export class MadeOnce<Input, Found extends Row, Made> {
  /**
   * The attempt whose outcome is open, and the rows like it that were there before. `made` is what it has made, after
   * a change without an answer: it may no longer look like the attempt.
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
      // Some changes end in another `make`, which must not come back to this row.
      before.made = undefined;
      try {
        if (made) return this.finish(await change(made, input, sent));
      } catch (error) {
        // Then it is made anew.
        const isDeleted = !found && error instanceof ApiError && error.status === 404;
        if (!isDeleted) {
          before.made = made;
          throw error;
        }
      }
    }
    // Without an answer to this nothing is sent, and nothing is in doubt.
    const older = new Set((await this.rowsLike(input)).map(({ id }) => id));
    business.assertSame();
    this.open = { input, older };
    try {
      return this.finish(await send(input));
    } catch (error) {
      // It answers this attempt, not the one before.
      if (isRefused(error)) this.open = before;
      throw error;
    }
  }

  /** Who may make such records may be forbidden to list them. */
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
