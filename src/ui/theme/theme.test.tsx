/*
 * Checks how theme variables become colours and how the provider starts from stored settings. The
 * storage is filled before rendering, because the provider reads it only on mount.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { render, screen, waitFor } from "@testing-library/react";
import { Text } from "react-native";
import { buildThemeColors, formatColor, THEME_VARIABLES } from "./theme-colors";
import { AppThemeProvider, useAppTheme } from "./theme-provider";

beforeEach(() => {
  jest.spyOn(console, "warn").mockImplementation(() => {});
});
// Empties the storage, so that one case's saved choice cannot reach the next.
afterEach(async () => {
  jest.restoreAllMocks();
  await AsyncStorage.clear();
});

// Three bare numbers count as RGB channels: 12, 34 and 56 are 0c, 22 and 38 in hexadecimal.
test.each([
  [undefined, "#abcdef"],
  ["", "#abcdef"],
  ["invalid", "#abcdef"],
  ["#12345678", "#12345678"],
  ["rgba(1, 2, 3, 0.5)", "rgba(1, 2, 3, 0.5)"],
  ["12 34 56", "#0c2238"],
  ["oklch(0.5 0.1 20)", "#abcdef"],
  ["RED", "#FF0000"],
  ["constructor", "#abcdef"],
])("the theme variable %p becomes the colour %p", (value, color) => {
  expect(formatColor(value, "#abcdef")).toBe(color);
});

test("a surface without a text colour of its own takes the page's", () => {
  // Only one variable has a value, so the background and moneyOut come from the defaults.
  const values = THEME_VARIABLES.map((name) => (name === "--color-foreground" ? "#111111" : undefined));
  const colors = buildThemeColors(values, true);
  expect(colors).toMatchObject({ surfaceForeground: "#111111", background: "#0d1117", moneyOut: "#f85149" });
});

function Choice() {
  const { currentThemeId, colorScheme } = useAppTheme();
  return <Text>{`${currentThemeId} ${colorScheme}`}</Text>;
}

test.each([
  [{}, "classic system", null],
  [{ "@parmel/selected_theme": "gone", "@parmel/color_scheme": "dark" }, "classic dark", null],
  [{ "@parmel/selected_theme": "classic", "@parmel/color_scheme": "blue" }, "classic system", "classic"],
])("the saved choice %p starts as %p", async (saved, shown, keptTheme) => {
  await AsyncStorage.multiSet(Object.entries(saved));
  render(
    <AppThemeProvider>
      <Choice />
    </AppThemeProvider>,
  );
  await screen.findByText(shown);
  // The provider does not await the removal of an unknown id, so the check is retried.
  await waitFor(async () => expect(await AsyncStorage.getItem("@parmel/selected_theme")).toBe(keptTheme));
});
