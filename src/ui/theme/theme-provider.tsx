/*
 * Holds the user's theme and colour scheme, passes them to Uniwind and gives the resulting colours
 * to the app. The saved choice is read from AsyncStorage once, and the children are not rendered
 * until that read settles. From then on React state leads: a setter changes the state first and
 * saves second, a layout effect hands the choice to Uniwind, and the inner provider rebuilds its
 * colours when Uniwind reports another theme name.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useState,
} from "react";
import { useColorScheme } from "react-native";
import { Uniwind, useUniwind } from "uniwind";
import { appThemes, buildThemeColors, THEME_VARIABLES } from "./theme-colors";
import { readThemeVariables } from "./theme-variables";
import { ThemeContext } from "./use-theme";

const THEME_KEY = "@parmel/selected_theme";
const SCHEME_KEY = "@parmel/color_scheme";
const CLASSIC = "classic";

export type ColorScheme = "light" | "dark" | "system";
const isColorScheme = (text: string | null): text is ColorScheme =>
  text === "light" || text === "dark" || text === "system";

type AppTheme = {
  currentThemeId: string;
  currentThemeConfig: (typeof appThemes)[number]["config"] | undefined;
  colorScheme: ColorScheme;
  setThemeById: (id: string) => Promise<void>;
  setColorScheme: (scheme: ColorScheme) => Promise<void>;
  availableThemes: typeof appThemes;
};
const AppThemeContext = createContext<AppTheme | null>(null);

function applyTheme(themeId: string, scheme: ColorScheme, phoneScheme: string | null | undefined) {
  // Themes other than the classic one need a full name: the id "forest" with "system" on a dark
  // phone gives "forest-dark". A phone scheme of null or undefined counts as light.
  const effective = scheme === "system" ? (phoneScheme === "dark" ? "dark" : "light") : scheme;
  // Pass "system" on as it is, because "light" or "dark" would override the colour scheme that the phone reports, and
  // the app would miss later changes of the phone's setting.
  const name = themeId === CLASSIC ? scheme : `${themeId}-${effective}`;
  // The cast only satisfies the type checker, since a name such as "forest-dark" is no
  // ColorScheme.
  Uniwind.setTheme(name as ColorScheme);
}

export function AppThemeProvider({ children }: { children: ReactNode }) {
  const [themeId, setThemeId] = useState(CLASSIC);
  const [colorScheme, setScheme] = useState<ColorScheme>("system");
  const [isLoading, setIsLoading] = useState(true);
  const phoneScheme = useColorScheme();

  useEffect(() => {
    readSavedChoice()
      .then((saved) => {
        // Both values enter the state before `finally` ends the loading, so the first theme
        // applied is already the saved one. A null leaves the default in place.
        if (saved.themeId) setThemeId(saved.themeId);
        if (saved.scheme) setScheme(saved.scheme);
      })
      .catch((error) => console.error("Error loading saved settings:", error))
      .finally(() => setIsLoading(false));
  }, []);

  // A layout effect, so that the theme is set before the first paint. Otherwise the app would flash light for users of
  // the dark theme.
  useLayoutEffect(() => {
    if (!isLoading) applyTheme(themeId, colorScheme, phoneScheme);
  }, [isLoading, themeId, colorScheme, phoneScheme]);

  const value = useMemo<AppTheme>(
    () => ({
      currentThemeId: themeId,
      currentThemeConfig: appThemes.find((theme) => theme.id === themeId)?.config,
      colorScheme,
      setThemeById: async (id) => {
        setThemeId(id);
        // A failed save is logged and not thrown, so the choice still holds for this run.
        await AsyncStorage.setItem(THEME_KEY, id).catch((error) =>
          console.error("Error saving theme:", error),
        );
      },
      setColorScheme: async (scheme) => {
        setScheme(scheme);
        await AsyncStorage.setItem(SCHEME_KEY, scheme).catch((error) =>
          console.error("Error saving color scheme:", error),
        );
      },
      availableThemes: appThemes,
    }),
    [themeId, colorScheme],
  );

  if (isLoading) return null;
  return (
    <AppThemeContext.Provider value={value}>
      <ThemeColorsProvider>{children}</ThemeColorsProvider>
    </AppThemeContext.Provider>
  );
}

async function readSavedChoice() {
  const [themeId, scheme] = await Promise.all([
    AsyncStorage.getItem(THEME_KEY),
    AsyncStorage.getItem(SCHEME_KEY),
  ]);
  // Each value is checked on its own, so an unknown theme id does not discard a valid scheme.
  // Startup does not wait for the removal of that id.
  const isKnown = appThemes.some((theme) => theme.id === themeId);
  if (themeId && !isKnown) AsyncStorage.removeItem(THEME_KEY).catch(() => {});
  return { themeId: isKnown ? themeId : null, scheme: isColorScheme(scheme) ? scheme : null };
}

function ThemeColorsProvider({ children }: { children: ReactNode }) {
  const name = useUniwind().theme ?? "light";
  // Depends on the name and not just on isDark, because two dark themes share isDark but can
  // differ in their variables.
  const theme = useMemo(() => {
    const isDark = name.endsWith("dark");
    return { colors: buildThemeColors(readThemeVariables(THEME_VARIABLES), isDark), isDark };
  }, [name]);
  return <ThemeContext.Provider value={theme}>{children}</ThemeContext.Provider>;
}

export function useAppTheme(): AppTheme {
  const theme = useContext(AppThemeContext);
  if (!theme) throw new Error("useAppTheme must be used within AppThemeProvider");
  return theme;
}
