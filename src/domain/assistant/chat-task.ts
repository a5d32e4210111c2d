/** One step of the assistant's work. */
export type ChatTask = {
  /** Only a positive id has an output that can be asked for. */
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
