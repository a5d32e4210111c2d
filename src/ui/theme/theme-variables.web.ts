/** Reads the variables from the browser, because Uniwind would first have to load a parser for all colour formats. */
export function readThemeVariables(names: string[]) {
  const style = getComputedStyle(document.documentElement);
  return names.map((name) => style.getPropertyValue(name));
}
