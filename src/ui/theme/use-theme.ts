import { createContext, useContext } from "react";
import { buildThemeColors, type ThemeColors } from "./theme-colors";

export type Theme = { colors: ThemeColors; isDark: boolean };

/** Read once by the provider: asking the style sheet for each role in every widget would be slow. */
export const ThemeContext = createContext<Theme>({ colors: buildThemeColors([], false), isDark: false });

/** The colour roles of the current theme, for the places where a class cannot say the colour. */
export function useTheme(): Theme {
  return useContext(ThemeContext);
}
