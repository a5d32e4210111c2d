const [CLEAR_LINE, PAUSE_MS] = ["\r\x1b[K", 20_000];
let saidAt = 0;

/** What is being done: one line that changes where there is a terminal, elsewhere a new one now and then. */
export function showProgress(text: string) {
  const { isTTY, columns } = process.stdout;
  if (isTTY) process.stdout.write(CLEAR_LINE + text.slice(0, (columns || 80) - 1));
  else if (Date.now() - saidAt > PAUSE_MS) say(text);
}

/** A line that stays. */
export function say(text: string) {
  saidAt = Date.now();
  console.log(process.stdout.isTTY ? CLEAR_LINE + text : text);
}
