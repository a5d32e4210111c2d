import { terminalRun } from "./terminal-run";

/** Takes over the time at which the service has just answered. */
export function setServiceTime(date?: string | null) {
  const at = Date.parse(date ?? "");
  if (!Number.isNaN(at)) terminalRun().serviceTime = { at, since: performance.now() };
}

/** The time now, by the clock of the service: it believes no result of a phone whose own clock is off. */
export function serviceTime(): string {
  const known = terminalRun().serviceTime;
  return new Date(known ? known.at + performance.now() - known.since : Date.now()).toISOString();
}
