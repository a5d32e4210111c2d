import { createContext, useContext } from "react";
import { buildThemeColors, type ThemeColors } from "./theme-colors";

export type Theme = { colors: ThemeColors; isDark: boolean };

/** The provider reads the colours only once per theme, because reading them in every widget would be slow. */
export const ThemeContext = createContext<Theme>({ colors: buildThemeColors([], false), isDark: false });

/** Returns the current theme, for places where a class cannot set the colour. */
export function useTheme(): Theme {
  return useContext(ThemeContext);
}
