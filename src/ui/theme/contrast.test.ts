/*
 * Reads the theme's style sheet as text, builds the colours of both schemes from it and checks
 * them in two ways. The listed pairs of ink and ground must reach a contrast ratio of 4.5. The
 * colours must also equal those that `buildThemeColors` gives without any values, so a colour
 * changed in one place must be changed in the other.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { buildThemeColors, SOFT_ALPHA, THEME_VARIABLES, type ThemeRole } from "./theme-colors";

const css = readFileSync(join(__dirname, "../../theme.css"), "utf8");

function colorsOf(scheme: "light" | "dark") {
  // The match ends at the first closing brace, so the block can hold no nested braces.
  const [, block = ""] = new RegExp(`@variant ${scheme} \\{([^}]*)\\}`).exec(css) ?? [];
  const variables = new Map(
    [...block.matchAll(/--([\w-]+):\s*([^;]+);/g)].map(([, name, value]) => [name, value]),
  );
  // The style sheet names its variables without `color-`, so `--color-accent` is looked up as
  // `accent`.
  return buildThemeColors(
    THEME_VARIABLES.map((name) => variables.get(name.replace("--color-", ""))),
    scheme === "dark",
  );
}

/**
 * Needs the form `#rrggbb`, and gives each channel as 0 to 1.
 */
const channels = (hex: string) => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);
/**
 * Black over white at an alpha of 0.1 gives 0.9 in each channel.
 */
const over = (ink: string, ground: string, alpha: number) =>
  channels(ink).map((value, index) => value * alpha + channels(ground)[index] * (1 - alpha));
/**
 * Relative luminance as in WCAG: the sRGB curve is undone for each channel before the weights
 * apply, so black gives 0 and white 1.
 */
function light(color: number[]) {
  const [red, green, blue] = color.map((value) =>
    value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4,
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
/**
 * Sorting makes the order of the arguments irrelevant. Black and white give 1.05 / 0.05 = 21.
 */
function contrast(one: number[], other: number[]) {
  const [dark, bright] = [light(one), light(other)].sort((a, b) => a - b);
  return (bright + 0.05) / (dark + 0.05);
}

/**
 * Only pairs listed here or in `TINTS` are checked, so a new combination of colours needs an
 * entry.
 */
const GROUNDS: Partial<Record<ThemeRole, ThemeRole[]>> = {
  foreground: ["background", "surface", "surface2", "surface3", "panel"],
  mutedForeground: ["background", "surface", "surface2", "panel"],
  accentForeground: ["accent"],
  accentSoftForeground: ["accentSoft", "surface"],
  successForeground: ["success"],
  warningForeground: ["warning"],
  dangerForeground: ["danger"],
  actionForeground: ["action"],
  link: ["background", "surface", "surface2"],
  success: ["surface"],
  warningText: ["surface", "surface2"],
  dangerText: ["background", "surface", "surface2"],
  moneyIn: ["surface"],
  moneyOut: ["surface"],
};
/** Text colour and background colour of status chips. The background is drawn as a soft tint over a card. */
const TINTS = [
  ["success", "success"],
  ["warningText", "warning"],
  ["dangerText", "danger"],
] as const;

test.each(["light", "dark"] as const)("every text of the %s theme can be read on its ground", (scheme) => {
  const colors = colorsOf(scheme);
  const pairs = Object.entries(GROUNDS).flatMap(([ink, grounds]) =>
    grounds.map((ground) => ({
      pair: `${ink} on ${ground}`,
      ratio: contrast(channels(colors[ink as ThemeRole]), channels(colors[ground])),
    })),
  );
  const tints = TINTS.map(([ink, tint]) => ({
    pair: `${ink} on soft ${tint}`,
    ratio: contrast(
      channels(colors[ink]),
      over(colors[tint], colors.surface, Number.parseInt(SOFT_ALPHA[scheme], 16) / 255),
    ),
  }));
  // Comparing the filtered list with an empty one makes a failure name each weak pair with its
  // ratio.
  expect([...pairs, ...tints].filter(({ ratio }) => ratio < 4.5)).toEqual([]);
});

test.each(["light", "dark"] as const)(
  "the %s style sheet and the colours that stand in for it agree",
  (scheme) => {
    expect(colorsOf(scheme)).toEqual(buildThemeColors([], scheme === "dark"));
  },
);
