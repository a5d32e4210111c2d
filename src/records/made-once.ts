import { isRefused } from "@/core/http/reply";

type Row = { id: number | string };

type Steps<Input, Found extends Row, Made> = {
  /** Rows that may be this input, older ones too. */
  find: (input: Input) => Promise<Found[]>;
  send: (input: Input) => Promise<Made>;
  /** Brings a record that was made to what was typed since it was sent. */
  change: (row: Found, input: Input, sent: Input) => Promise<Made>;
};

/**
 * Makes a record once, where the service knows no key for it: after an attempt whose outcome is open, the next one
 * first looks for what that one has made. Lives as long as its form.
 */
export class MadeOnce<Input, Found extends Row, Made> {
  /** The attempt whose outcome is open, and the rows like it that were there before. */
  private open: { input: Input; older: Set<Row["id"]> } | null = null;

  constructor(private readonly steps: Steps<Input, Found, Made>) {}

  async make(input: Input): Promise<Made> {
    const { send, change } = this.steps;
    if (this.open) {
      const { older, input: sent } = this.open;
      const made = (await this.rowsLike(sent)).find(({ id }) => !older.has(id));
      if (made) return this.finish(await change(made, input, sent));
    }
    // Without an answer to this nothing is sent, and nothing is in doubt.
    const older = new Set((await this.rowsLike(input)).map(({ id }) => id));
    this.open = { input, older };
    try {
      return this.finish(await send(input));
    } catch (error) {
      if (isRefused(error)) this.open = null;
      throw error;
    }
  }

  /** Who may make such records may be forbidden to list them. */
  private rowsLike(input: Input): Promise<Found[]> {
    return this.steps.find(input).catch((error) => {
      if (isRefused(error)) return [];
      throw error;
    });
  }

  private finish(made: Made): Made {
    this.open = null;
    return made;
  }
}
