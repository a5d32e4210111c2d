const [CLEAR_LINE, PAUSE_MS] = ["\r\x1b[K", 20_000];
let saidAt = 0;

/** Shows what is in progress: in a terminal on one changing line, elsewhere on a new line at most every 20 seconds. */
export function showProgress(text: string) {
  const { isTTY, columns } = process.stdout;
  if (isTTY) process.stdout.write(CLEAR_LINE + text.slice(0, (columns || 80) - 1));
  else if (Date.now() - saidAt > PAUSE_MS) say(text);
}

/** Prints a line that stays, in place of the progress line. */
export function say(text: string) {
  saidAt = Date.now();
  console.log(process.stdout.isTTY ? CLEAR_LINE + text : text);
}
