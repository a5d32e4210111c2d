/** One step of the assistant's work. */
export type ChatTask = {
  /** The step's output can only be fetched if the id is positive. */
  id: number;
  ordinal: number;
  taskName?: string;
  toolName?: string;
  /** "PENDING", "IN_PROGRESS", "DONE", "FAILED" or "SKIPPED". */
  status: string;
  /** In milliseconds. */
  duration?: number;
  perceivedDuration?: number;
  error?: string;
  response?: unknown;
  inputValues?: unknown;
};
