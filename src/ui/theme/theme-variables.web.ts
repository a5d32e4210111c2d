/** Asks the browser itself: the style library would first load its parser for colours of all kinds. */
export function readThemeVariables(names: string[]) {
  const style = getComputedStyle(document.documentElement);
  return names.map((name) => style.getPropertyValue(name));
}
