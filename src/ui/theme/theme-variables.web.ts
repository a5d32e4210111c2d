/** Reads the variables from the browser: Uniwind would first load its parser for all colour formats. */
export function readThemeVariables(names: string[]) {
  const style = getComputedStyle(document.documentElement);
  return names.map((name) => style.getPropertyValue(name));
}
